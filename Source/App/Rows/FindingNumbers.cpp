#include "Rows/FindingNumbers.h"

#include "Numbers/NumberText.h"

#include <regex>

static std::string withTwoDecimals (const std::string& number)
{
    const auto value = juce::String (number).getDoubleValue();
    return tarnik::toFixed (std::round (value * 100) / 100, 2);
}

juce::String tidyFindingNumbers (const juce::String& text)
{
    static const std::regex longNumber (R"((-?)(\d+\.\d{3,}))");

    const auto source = text.toStdString();
    std::string tidy;
    auto copiedTo = source.begin();

    for (std::sregex_iterator match (source.begin(), source.end(), longNumber), end; match != end; ++match)
    {
        const auto number = withTwoDecimals ((*match)[2]);
        tidy.append (copiedTo, (*match)[0].first);
        tidy += (number == "0.00" ? "" : (*match)[1].str()) + number;
        copiedTo = (*match)[0].second;
    }

    return juce::String::fromUTF8 (tidy.append (copiedTo, source.end()).c_str());
}
