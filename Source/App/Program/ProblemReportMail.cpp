#include "Program/ProblemReportMail.h"

#include "Editors/ProductInformation.h"

static constexpr auto longestAddress = 1800;

static juce::String withoutHomeFolder (const juce::String& path)
{
    const auto home = juce::File::getSpecialLocation (juce::File::userHomeDirectory).getFullPathName();
    const auto rest = path.substring (home.length());
    const auto isBelow =
        path.startsWith (home) && (rest.isEmpty() || rest.startsWith (juce::File::getSeparatorString()));
    return isBelow ? "~" + rest : path;
}

juce::String mailToUrl (const juce::String& body)
{
    return juce::URL ("mailto:" + juce::String (ProductInformation::supportAddress))
        .withParameter ("subject", "Quorvex problem report")
        .withParameter ("body", body)
        .toString (true);
}

juce::String problemReportMail (const juce::String& version,
                                const juce::String& system,
                                const juce::String& language,
                                const juce::String& homePath)
{
    auto body = "Please attach the diagnostic package.\r\n\r\nVersion: " + version + "\r\nSystem: " + system
                + "\r\nLanguage: " + language + "\r\nHome: " + withoutHomeFolder (homePath);

    while (body.isNotEmpty() && mailToUrl (body).length() > longestAddress)
        body = body.dropLastCharacters (std::max (1, body.length() / 8));

    return mailToUrl (body);
}
