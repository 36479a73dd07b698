#include "Program/AboutTexts.h"

#include "Basics/Placeholders.h"
#include "Editors/ProductInformation.h"
#include "LogicPackage/LogicTemplates.h"
#include "Shell/VersionText.h"

juce::String productTagline()
{
    return TRANS (
        "Measures an arrangement, names its weak spots, and builds a counter-proposal from your own material.");
}

std::vector<ProductFact> productInfoRows()
{
    return { { TRANS ("Version"), applicationVersion() + " (" + sourceRevision() + ")" },
             { TRANS ("Built"), sourceDate() },
             { TRANS ("System"), juce::SystemStats::getOperatingSystemName() },
             { TRANS ("Contact"), ProductInformation::supportAddress },
             { TRANS ("Rights"), TRANS ("All rights reserved by the makers of Quorvex") } };
}

juce::StringArray creditLines()
{
    const auto credit = [] (const juce::String& sentence, const juce::String& name) {
        return fillPlaceholders (sentence, { { "NAME", name } });
    };

    juce::StringArray lines { credit (TRANS ("Built with NAME"), juce::SystemStats::getJUCEVersion() + ", juce.com"),
                              credit (TRANS ("NAME is licensed under the GPL."), "Rubber Band Library"),
                              credit (TRANS ("NAME are licensed under the LGPL."), "libsndfile, mpg123"),
                              credit (TRANS ("NAME is in the public domain."), "SQLite (sqlite.org)") };

    if (! logicTemplates.oneTrack.empty())
        lines.add (TRANS ("The Logic Pro project templates are licensed under the MIT License."));

    return lines;
}
