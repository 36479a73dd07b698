#include "Shell/QvxLog.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>
#include <regex>
#include <thread>

static const std::string header = "\nQuorvex 1\\.0\\.3 \\([^)]+, [^)]+\\) \\| started [^|\n]+ \\| [^|\n]+\n";
static const std::string timeOfDay = "\\d\\d:\\d\\d:\\d\\d\\.\\d\\d\\d ";

static bool holds (const juce::File& file, const std::string& pattern)
{
    return std::regex_match (file.loadFileAsString().toStdString(), std::regex (pattern));
}

TEST (QvxLog, BeginsEveryRunWithAHeader)
{
    TemporaryFolder folder;
    const auto data = folder.file (juce::String::fromUTF8 ("Müller"));
    QvxLog (data).logMessage ("Start | one");
    QvxLog second (data);
    second.logMessage (juce::String::fromUTF8 ("Start | größe\nmore"));
    second.logMessage ("Exit | two");

    const auto text = data.getChildFile ("logs/quorvex.log");
    EXPECT_TRUE (holds (text,
                        header + timeOfDay + "Start \\| one\n" + header + timeOfDay + "Start \\| größe\nmore\n"
                            + timeOfDay + "Exit \\| two\n"))
        << text.loadFileAsString();
}

TEST (QvxLog, DeletesAFileOverTenMebibytes)
{
    TemporaryFolder folder;
    const auto file = folder.file ("logs/quorvex.log");
    constexpr juce::int64 limit = 10485760;
    file.create();
    {
        juce::FileOutputStream stream (file);
        stream.setPosition (limit - 1);
        stream.writeByte ('.');
    }
    ASSERT_EQ (file.getSize(), limit);

    QvxLog log (folder.folder);
    log.logMessage ("fits");
    EXPECT_GT (file.getSize(), limit);

    log.logMessage ("begins anew");
    EXPECT_TRUE (holds (file, header + timeOfDay + "begins anew\n")) << file.getSize();
}

TEST (QvxLog, KeepsTheLinesOfAllThreadsWhole)
{
    TemporaryFolder folder;
    QvxLog log (folder.folder);
    const juce::String message = juce::String::repeatedString ("x", 5000);
    {
        std::vector<std::jthread> threads;
        for (auto i = 0; i < 4; ++i)
            threads.emplace_back (
                [&]
                {
                    for (auto line = 0; line < 50; ++line)
                        log.logMessage (message);
                });
    }

    juce::StringArray lines;
    lines.addLines (folder.file ("logs/quorvex.log").loadFileAsString());
    lines.removeEmptyStrings();
    lines.remove (0);
    ASSERT_EQ (lines.size(), 200);
    for (const auto& line : lines)
        EXPECT_EQ (line.substring (13), message);
}
