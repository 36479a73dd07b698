/*
 * Builds two property lists from constants and returns them as written by writePropertyList.
 * Neither function takes input or keeps state, so the results don't depend on the project being
 * written, nor on any order of calls.
 */
#include "Logic/LogicPropertyLists.h"

#include "Logic/PropertyList.h"

namespace tarnik
{

using Array = PropertyValue::Array;
using Dictionary = PropertyValue::Dictionary;

std::string logicMetaData()
{
    // Tempo, sample rate, key and track count are constants here and don't follow the project's
    // content. Keep the kind of a literal when changing its value: 120.0 is a floating-point
    // number, 120 would be an integer.
    return writePropertyList ({ Dictionary {
        { "SurroundModeIndex", { 0 } },
        { "HasGrid", { false } },
        { "SamplerInstrumentsFiles", { Array {} } },
        { "QuicksamplerFiles", { Array {} } },
        { "isTimeCodeBased", { false } },
        { "SongKey", { "C" } },
        { "AudioFiles", { Array {} } },
        { "NumberOfTracks", { 2 } },
        { "PlaybackFiles", { Array {} } },
        { "HasARAPlugins", { false } },
        { "SampleRate", { 44100 } },
        { "UnusedAudioFiles", { Array {} } },
        { "SongGenderKey", { "major" } },
        { "ImpulsResponsesFiles", { Array {} } },
        { "FrameRateIndex", { 1 } },
        { "SongSignatureNumerator", { 4 } },
        { "BeatsPerMinute", { 120.0 } },
        { "SignatureKey", { 7 } },
        { "Version", { 3 } },
        { "SongSignatureDenominator", { 4 } },
        { "SurroundFormatIndex", { 5 } },
        { "UltrabeatFiles", { Array {} } },
    } });
}

std::string logicProjectInformation()
{
    // "{PROJECT_NAME}" is returned literally; no name is filled in here. Both dictionaries of
    // names use the same key, "0".
    return writePropertyList ({ Dictionary {
        { "HasProjectFolder", { false } },
        { "VariantNames", { Dictionary { { "0", { "mixed_template" } } } } },
        { "VariantNamesV2", { Dictionary { { "0", { "{PROJECT_NAME}" } } } } },
        { "LastSavedFrom", { "Logic Pro 11.2.2 (6387)" } },
        { "WasOnceSavedFromLPX", { true } },
        { "projectAssetFlags", { 73 } },
        { "BundleVersion", { 2.0 } },
    } });
}

} // namespace tarnik
