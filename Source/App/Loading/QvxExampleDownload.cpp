#include "Loading/QvxExampleDownload.h"

QvxExampleDownload::QvxExampleDownload (const juce::String& serverToUse,
                                        const juce::File& examples,
                                        const ExampleEntry& entryToUse)
    : Thread ("Quorvex example download"),
      server (serverToUse),
      folder (exampleFolder (examples, entryToUse)),
      staging (exampleStagingFolder (examples, entryToUse)),
      entry (entryToUse)
{
    if (! startThread())
        state = State::failed;
}

QvxExampleDownload::~QvxExampleDownload()
{
    cancel();
    waitForThreadToExit (-1);
}

void QvxExampleDownload::cancel()
{
    signalThreadShouldExit();
    transfer.cancel();
}

QvxExampleDownload::Status QvxExampleDownload::status() const
{
    const State now = state;
    return { bytesDone, entry.totalBytes, currentFile, entry.files.size(), now, now == State::failed && ! receivedAny };
}

static void logDownload (const juce::String& text) { juce::Logger::writeToLog ("Download | " + text); }

void QvxExampleDownload::run()
{
    logDownload ("started | " + entry.id + " | " + juce::String (entry.files.size()) + " file(s)");

    auto outcome = State::failed;
    if (staging.createDirectory().wasOk())
        outcome = downloadAll();
    else
        logDownload ("failed | cannot create " + staging.getFullPathName());

    if (outcome == State::finished)
        outcome = moveIntoPlace();

    if (outcome == State::finished)
        logDownload ("finished | " + entry.id + " | " + juce::String (bytesDone) + " byte(s) | "
                     + folder.getFullPathName());
    state = outcome;
}

QvxExampleDownload::State QvxExampleDownload::downloadAll()
{
    for (int i = 0; i < entry.files.size(); ++i)
    {
        currentFile = i + 1;

        if (threadShouldExit())
        {
            logDownload ("cancelled | after " + juce::String (i) + " file(s)");
            return State::cancelled;
        }

        if (! downloadExampleFile (entry.files[i]))
        {
            const auto wasCancelled = threadShouldExit();
            logDownload ((wasCancelled ? "cancelled | " : "failed | ") + entry.files[i] + " | file "
                         + juce::String (i + 1) + " of " + juce::String (entry.files.size()));
            return wasCancelled ? State::cancelled : State::failed;
        }
    }

    return State::finished;
}

/** An older copy comes back when the new one can't take its place. */
QvxExampleDownload::State QvxExampleDownload::moveIntoPlace() const
{
    const auto older = folder.getSiblingFile ("." + entry.id + ".alt");

    if (folder.exists() && ! (older.deleteRecursively() && folder.moveFileTo (older)))
        return State::failed;

    if (! staging.moveFileTo (folder))
    {
        older.moveFileTo (folder);
        return State::failed;
    }

    older.deleteRecursively();
    return State::finished;
}

bool QvxExampleDownload::downloadExampleFile (const juce::String& name)
{
    const auto file = staging.getChildFile (name);

    if (file.existsAsFile() && file.getSize() > 0)
    {
        bytesDone += file.getSize();
        return true;
    }

    const auto unfinished = staging.getChildFile (name + ".tmp");
    const auto showProgress = [this, before = bytesDone.load()] (juce::int64 received, juce::int64)
    {
        bytesDone = before + received;
        receivedAny = true;
    };

    return transfer.fetchFile (exampleFileUrl (server, entry, name), 20000, unfinished, showProgress)
           && unfinished.moveFileTo (file);
}
