/*
 * Finds out whether Logic can play audio files as they are, and fills a project's folder with
 * copies of them. The facts from probing lead to one sample rate for the project, and a file of
 * another rate or kind is converted to WAV. Copies are made in parallel and probed again, so that
 * their records tell what lies in the project. An empty file name marks a failure.
 */
#include "LogicPackage/LogicMedia.h"

#include "Basics/ParallelWork.h"
#include "Files/ExportFileNames.h"
#include "Intake/AudioReader.h"
#include "LogicPackage/LogicWav.h"

/** The kinds of files that Logic plays as they are; nothing for others. */
static juce::String containerOf (const juce::File& file)
{
    const auto extension = file.getFileExtension().toLowerCase();
    if (extension == ".wav" || extension == ".wave")
        return "WAV";
    if (extension == ".aif" || extension == ".aiff")
        return "AIFF";
    return extension == ".caf" ? "CAF" : "";
}

/** Reads a file as other programs do, which believe whatever its header says. */
static std::unique_ptr<juce::AudioFormatReader> openByHeader (const juce::File& file)
{
    juce::AudioFormatManager formats;
    formats.registerBasicFormats();
    return std::unique_ptr<juce::AudioFormatReader> (formats.createReaderFor (file));
}

bool probeLogicMedia (const juce::File& file, LogicMediaFile& media)
{
    const auto reader = openAudioReader (file);
    // Written this way round, the test of the rate also refuses NaN.
    if (reader == nullptr || reader->lengthInSamples < 1 || ! (reader->sampleRate > 0) || reader->numChannels == 0)
        return false;

    // The extension stands in for the container until the header is checked below. Left there, it
    // makes needsLogicConversion ask for a conversion.
    media = { .file = file,
              .fileName = file.getFileName(),
              .container = file.getFileExtension().toLowerCase(),
              .byteSize = file.getSize(),
              .length = reader->lengthInSamples,
              .sampleRate = reader->sampleRate,
              .channels = static_cast<int> (reader->numChannels),
              .bits = static_cast<int> (reader->bitsPerSample) };

    const auto container = containerOf (file);
    const auto asOthersReadIt = container.isEmpty() ? nullptr : openByHeader (file);
    // A program that believes the header has to find the same length as our reader. Otherwise a
    // WAV file keeps ".wav" as its container and is converted.
    if (asOthersReadIt != nullptr && asOthersReadIt->lengthInSamples == media.length)
    {
        media.container = container;
        media.bits = static_cast<int> (asOthersReadIt->bitsPerSample);
    }
    return true;
}

int chooseProjectSampleRate (const std::vector<LogicMediaFile>& files)
{
    // The first file with one of these rates decides, wherever it stands: 96000 followed by 44100
    // gives 44100.
    for (const auto& file : files)
        if (file.sampleRate == 44100 || file.sampleRate == 48000)
            return static_cast<int> (file.sampleRate);

    // Otherwise the first known rate decides: 88200 is 8 times 11025 and gives 44100, while 96000
    // gives 48000.
    for (const auto& file : files)
        if (file.sampleRate > 0)
            return std::fmod (file.sampleRate, 11025) == 0 ? 44100 : 48000;

    return 44100;
}

bool needsLogicConversion (const LogicMediaFile& media, int projectRate)
{
    return ! juce::StringArray ("WAV", "AIFF", "CAF").contains (media.container)
           || std::abs (media.sampleRate - projectRate) >= 0.000001;
}

/** A copy that can be cancelled, and that fails when the disk has no room for all of it. */
static bool copyLogicMedia (const juce::File& source, const juce::File& target, const CancelFlag& cancel)
{
    constexpr int bytesAtOnce = 1 << 20;

    juce::FileInputStream input (source);
    juce::FileOutputStream output (target);
    if (input.failedToOpen() || output.failedToOpen())
        return false;

    // The flag is looked at before each mebibyte. A step that writes nothing ends the copy, or the
    // loop might never end.
    while (! input.isExhausted())
        if (isRaised (cancel) || output.writeFromInputStream (input, bytesAtOnce) <= 0)
            return false;

    output.flush();
    return target.getSize() == source.getSize();
}

static LogicMediaFile
    placeLogicMedia (const LogicMediaFile& source, const juce::File& target, int projectRate, const CancelFlag& cancel)
{
    const auto isPlaced = needsLogicConversion (source, projectRate)
                              ? convertToLogicWav (source.file, projectRate, target, cancel)
                              : copyLogicMedia (source.file, target, cancel);
    LogicMediaFile placed;
    if (! isPlaced || ! probeLogicMedia (target, placed))
    {
        target.deleteFile();
        return { .file = source.file };
    }

    // The caller finds the record by the user's own file, not by the copy that was probed.
    placed.file = source.file;
    return placed;
}

std::vector<LogicMediaFile> prepareLogicMedia (const std::vector<LogicMediaFile>& sources,
                                               const juce::File& folder,
                                               int projectRate,
                                               const CancelFlag& cancel)
{
    // Names are given out before the parallel work, since UniqueNames has no lock. "Kick.flac",
    // which becomes a WAV file, and "kick.wav" get "Kick.wav" and "kick 2.wav".
    UniqueNames names;
    std::vector<juce::File> targets;
    for (const auto& source : sources)
    {
        const auto extension =
            needsLogicConversion (source, projectRate) ? juce::String (".wav") : source.file.getFileExtension();
        targets.push_back (folder.getChildFile (names.next (source.file.getFileNameWithoutExtension(), extension)));
    }

    // Sized in advance, so that each job writes only its own element and the records keep the
    // order of the sources.
    std::vector<LogicMediaFile> placed (sources.size());
    const auto place = [&] (int i)
    {
        const auto index = static_cast<size_t> (i);
        placed[index] = placeLogicMedia (sources[index], targets[index], projectRate, cancel);
    };
    workInParallel (static_cast<int> (sources.size()), juce::SystemStats::getNumCpus(), place);
    return placed;
}
