#include "Analysis/TrackNames.h"

#include "Analysis/UnicodeText.h"

#include <gtest/gtest.h>

#include <utility>

using namespace tarnik;

TEST (TrackNames, BecomePlainWords)
{
    for (const auto& [name, words] : { std::pair { "KickDrum_L.WAV", "kick drum" },
                                       { "01 Bass-Line (Stereo).wav", "01 bass line (stereo)" },
                                       { "Synth  Pad\u00A0Lead", "synth pad lead" },
                                       { "Kick2Snare aBC.v2.wav", "kick2 snare a bc v2" },
                                       { "ÜberÄther.flac", "über äther" },
                                       { "snare_st_02.aif", "snare" },
                                       { "pedal vox02", "pedal vox02" },
                                       { "Kick -", "kick" },
                                       { "_l", "" },
                                       { "808.wav", "808" },
                                       { "Vox+Dbl.wav", "vox+dbl" },
                                       { ".wav", "" } })
        EXPECT_EQ (encodeUtf8 (normaliseTrackName (name)), words) << name;
}

TEST (TrackNames, LoseTheirNumberWhenAMarkIsLookedFor)
{
    for (const auto& [name, words] : { std::pair { "01 - Main Vox.wav", "main vox" },
                                       { "1.2 Vox+Dbl", "vox dbl" },
                                       { "01Kick", "01 kick" },
                                       { "808", "808" },
                                       { "01 - ", "" } })
        EXPECT_EQ (encodeUtf8 (normaliseTrackNameForMark (name)), words) << name;
}

TEST (TrackNames, HoldWordsWithPluralsAndNumbers)
{
    for (const auto text : { U"vox", U"lead vox", U"voxs 3", U"voxes", U"vox2", U"myvox vox", U"voxß" })
        EXPECT_TRUE (containsWord (text, U"vox", false)) << encodeUtf8 (text);

    for (const auto text : { U"voxel", U"myvox", U"voxä", U"vox2b", U"voxesx", U"" })
        EXPECT_FALSE (containsWord (text, U"vox", false)) << encodeUtf8 (text);

    EXPECT_TRUE (containsWord (U"vox2b", U"vox", true));
    EXPECT_FALSE (containsWord (U"voxb", U"vox", true));
    EXPECT_FALSE (containsWord (U"vox2bc", U"vox", true));
}

TEST (TrackNames, HoldPhrasesAsTheyAre)
{
    for (const auto text : { U"ad lib", U"vox ad  lib 2", U"bad lib ad lib" })
        EXPECT_TRUE (containsPhrase (text, U"ad lib")) << encodeUtf8 (text);

    for (const auto text : { U"ad", U"ad libs", U"adlib", U"ad lib2", U"bad lib", U"ad x lib" })
        EXPECT_FALSE (containsPhrase (text, U"ad lib")) << encodeUtf8 (text);

    EXPECT_TRUE (containsPhrase (U"double 2", U"double"));
    EXPECT_FALSE (containsPhrase (U"doubles", U"double"));
}
