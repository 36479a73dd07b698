#include "Genres/GenreMenu.h"

#include "Genres/BuiltInGenres.h"

KeyLabelLists genreChoiceLists (const std::vector<CustomGenre>& customGenres)
{
    KeyLabelLists lists { .labels = builtInGenreLabels(), .keys = {} };
    for (int place = 0; place < lists.labels.size(); ++place)
        lists.keys.add (builtInGenreKey (builtInGenreIdAt (place)));

    for (const auto& genre : customGenres)
    {
        lists.labels.add (genre.name);
        lists.keys.add (genre.key);
    }
    return lists;
}

TemplateGenreInfo templateGenreInfo (const juce::String& genreKey, const std::vector<CustomGenre>& customGenres)
{
    for (const auto& genre : customGenres)
        if (genre.key == genreKey)
            return { .known = true,
                     .custom = true,
                     .label = genre.name,
                     .vocabulary = builtInGenreIdForKey (genre.borrowed),
                     .words = genre.words };

    const auto id = builtInGenreIdForKey (genreKey);
    if (builtInGenreKey (id) != genreKey)
        return {};

    return { .known = true, .custom = false, .label = builtInGenreLabel (id), .vocabulary = id, .words = {} };
}

int customGenreMenuPlace (const std::vector<CustomGenre>& customGenres, const juce::String& genreKey, int firstPlace)
{
    const auto genre = std::ranges::find (customGenres, genreKey, &CustomGenre::key);
    return genre != customGenres.end() ? firstPlace + static_cast<int> (genre - customGenres.begin()) : -1;
}

GenreMenuChoice vocabularyMenuPlace (int place, int builtInCount, int customCount)
{
    if (place >= 0 && place < builtInCount)
        return { GenreMenuChoice::Kind::BuiltIn, place };

    if (place >= builtInCount && place < builtInCount + customCount)
        return { GenreMenuChoice::Kind::Custom, place - builtInCount };

    return {};
}
