#include "Program/UpdateCheck.h"
#include "Basics/NestingLimit.h"

static juce::StringArray numbersOf (const juce::String& version)
{
    return juce::StringArray::fromTokens (withoutVersionPrefix (version), ".", {});
}

juce::String withoutVersionPrefix (const juce::String& text)
{
    const auto trimmed = text.trim();
    return trimmed.startsWithIgnoreCase ("v") ? trimmed.substring (1) : trimmed;
}

bool isValidVersionText (const juce::String& text)
{
    const auto numbers = numbersOf (text);

    return ! numbers.isEmpty() && numbers.size() <= 4
           && std::all_of (numbers.begin(),
                           numbers.end(),
                           [] (const juce::String& number) {
                               return number.isNotEmpty() && number.length() <= 6 && number.containsOnly ("0123456789");
                           });
}

bool isNewerVersion (const juce::String& a, const juce::String& b)
{
    if (! isValidVersionText (a) || ! isValidVersionText (b))
        return false;

    const auto first = numbersOf (a), second = numbersOf (b);

    for (int i = 0; i < juce::jmax (first.size(), second.size()); ++i)
        if (const auto difference = first[i].getIntValue() - second[i].getIntValue(); difference != 0)
            return difference > 0;

    return false;
}

UpdateCheck::Result parseUpdateManifest (const juce::String& manifest, const juce::String& currentVersion)
{
    const auto json = parseJsonWithinLimit (manifest);
    const auto version = json["version"], download = json["download"];

    if (! version.isString() || ! isValidVersionText (version) || ! download.isString())
        return {};

    const auto address = download.toString().trim();

    if (! address.startsWithIgnoreCase ("https://") || address.containsAnyOf (" \r\n\t"))
        return {};

    const auto isNewer = isNewerVersion (version, currentVersion);
    return { isNewer ? UpdateCheck::Status::available : UpdateCheck::Status::upToDate,
             version.toString().trim(),
             address };
}

//======================================================================================================================
UpdateCheck::UpdateCheck (const juce::String& serverToAsk,
                          const juce::String& ownVersion,
                          std::function<void (const Result& result)> callback)
    : Thread ("Quorvex-UpdateCheck"),
      server (serverToAsk),
      currentVersion (ownVersion),
      onResult (std::move (callback))
{
    startThread();
}

UpdateCheck::~UpdateCheck()
{
    signalThreadShouldExit();
    transfer.cancel();
    waitForThreadToExit (-1);
}

void UpdateCheck::run()
{
    // The time keeps answers out that somebody on the way has stored.
    const juce::URL address (server + "version.json?t=" + juce::String (juce::Time::currentTimeMillis()));
    const auto manifest = transfer.fetchText (address, 8000, 65536);

    if (threadShouldExit())
        return;

    const auto result = parseUpdateManifest (manifest.value_or (juce::String()), currentVersion);

    if (result.status == Status::failed)
        juce::Logger::writeToLog ("Start | update check failed");

    onResult (result);
}
