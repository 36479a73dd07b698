#pragma once

#include <string>
#include <string_view>

/** Words in the names of tracks, such as "01 - KickDrum_L.WAV". */
namespace tarnik
{

/** Turns a file name into lower-case words with single spaces between them. Capitals within a word begin a new one; the
    audio extension and suffixes for a channel or a take ("_L", " 02") go.
*/
std::u32string normaliseTrackName (std::string_view name);

/** The same without a track number at the front, and with "+" between words. */
std::u32string normaliseTrackNameForMark (std::string_view name);

/** Whether a normalised name holds a word, also in the plural or with a number right after it ("vox", "voxs", "vox2").
    Optionally one letter may follow the number ("vox2b").
*/
bool containsWord (std::u32string_view text, std::u32string_view word, bool letterAfterNumber);

/** Whether a normalised name holds exactly this word, or these two words in a row. */
bool containsPhrase (std::u32string_view text, std::u32string_view phrase);

} // namespace tarnik
