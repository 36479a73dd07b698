#include "Program/UpdateDownload.h"

#include "Program/UpdateCheck.h"

juce::String installerFileName (const juce::String& version, bool windows)
{
    if (! isValidVersionText (version))
        return {};

    return "Quorvex_V" + withoutVersionPrefix (version) + (windows ? "_Windows.exe" : "_macOS.dmg");
}

UpdateDownload::UpdateDownload (const juce::URL& installerAddress, const juce::File& targetFile)
    : Thread ("Quorvex-UpdateDownload"),
      url (installerAddress),
      target (targetFile)
{
    startThread();
}

UpdateDownload::~UpdateDownload()
{
    transfer.cancel();
    waitForThreadToExit (-1);
}

void UpdateDownload::run()
{
    const auto unfinished = target.getSiblingFile (target.getFileName() + ".part");
    const auto showProgress = [this] (juce::int64 received, juce::int64 announced)
    {
        if (announced > 0)
            progress = (double) received / (double) announced;
    };

    if (! transfer.fetchFile (url, 15000, unfinished, showProgress))
        return;

    if (unfinished.moveFileTo (target))
        result = target;
    else
        unfinished.deleteFile();
}
