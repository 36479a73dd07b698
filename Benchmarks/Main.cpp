#include "BenchmarkFolder.h"

#include <JuceHeader.h>
#include <benchmark/benchmark.h>
#include <string>
#include <vector>

static std::string folderFromCommandLine;

std::string benchmarkFolder() { return folderFromCommandLine; }

/** Plain words stand for options: the first selects benchmarks by name, the second is a folder to work on. */
int main (int argumentCount, char** arguments)
{
    std::vector<std::string> options { arguments[0] };
    bool nameGiven = false;

    for (int i = 1; i < argumentCount; ++i)
    {
        std::string word = arguments[i];

        if (word.starts_with ("-"))
            options.push_back (word);
        else if (nameGiven)
            folderFromCommandLine = word;
        else
            options.push_back ("--benchmark_filter=" + word), nameGiven = true;
    }

    std::vector<char*> pointers;
    for (auto& option : options)
        pointers.push_back (option.data());
    auto count = (int) pointers.size();

    // JUCE treats X errors as harmless only inside an application; without a window manager the first window causes one.
    juce::JUCEApplicationBase::createInstance = []() -> juce::JUCEApplicationBase* { return nullptr; };
    juce::ScopedJuceInitialiser_GUI juceIsRunning;
    benchmark::Initialize (&count, pointers.data());
    benchmark::RunSpecifiedBenchmarks();
    benchmark::Shutdown();
}
