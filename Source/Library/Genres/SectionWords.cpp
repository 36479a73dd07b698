#include "Genres/SectionWords.h"

#include "Planner/GenreTemplates.h"
#include "Templates/ShapeWords.h"
#include "Words/SectionLabels.h"

namespace
{
struct ActiveGenre
{
    std::vector<GenreWord> ownWords;
    tarnik::Vocabulary vocabulary = tarnik::Vocabulary::Electronic;
};
} // namespace

/** Exports read it on threads of their own while a new song may bring another genre: it is replaced, never changed. */
static std::atomic<std::shared_ptr<const ActiveGenre>>& activeGenre()
{
    static std::atomic<std::shared_ptr<const ActiveGenre>> genre (std::make_shared<const ActiveGenre>());
    return genre;
}

void setSectionVocabulary (std::vector<GenreWord> ownWords, tarnik::Vocabulary vocabulary)
{
    activeGenre() = std::make_shared<const ActiveGenre> (ActiveGenre { std::move (ownWords), vocabulary });
}

std::vector<GenreWord> genreSectionWords() { return activeGenre().load()->ownWords; }
tarnik::Vocabulary sectionVocabulary() { return activeGenre().load()->vocabulary; }

//==============================================================================
juce::String displayWordIn (const juce::String& keyOrWord, const std::vector<GenreWord>& ownWords)
{
    if (const auto key = tarnik::sectionKeyForWord (keyOrWord.toStdString()))
        for (const auto& own : ownWords)
            if (own.key == juce::String (*key))
                return own.word;

    return keyOrWord;
}

juce::String sectionDisplayWord (const juce::String& keyOrWord)
{
    const auto text = keyOrWord.toStdString();
    const auto key = tarnik::sectionKeyForWord (text).value_or (text);
    return displayWordIn (tarnik::sectionWordForKey (key, sectionVocabulary()), genreSectionWords());
}

juce::String builtInWordFor (const juce::String& word)
{
    for (const auto& own : genreSectionWords())
        if (own.word == word)
            return tarnik::sectionWordForKey (own.key.toStdString(), sectionVocabulary());

    return word;
}

juce::String baseWordOf (const juce::String& word, const juce::String& rememberedBase)
{
    return rememberedBase.isNotEmpty() ? rememberedBase : builtInWordFor (word);
}

//==============================================================================
static bool isDuplicateAt (const juce::StringArray& names, int index)
{
    return names.indexOf (names[index]) != index || names.indexOf (names[index], false, index + 1) >= 0;
}

/** Tells names that a genre uses twice apart by the built-in word behind each. */
static juce::StringArray withoutTwins (const juce::StringArray& names, const juce::StringArray& baseNames)
{
    juce::StringArray twinsNamed, allNamed;
    for (int i = 0; i < names.size(); ++i)
    {
        allNamed.add (names[i] + " (" + baseNames[i] + ")");
        twinsNamed.add (isDuplicateAt (names, i) ? allNamed[i] : names[i]);
    }

    for (int i = 0; i < names.size(); ++i)
        if (isDuplicateAt (twinsNamed, i))
            return allNamed;
    return twinsNamed;
}

SectionShapeTable sectionShapeTableFor (tarnik::Vocabulary vocabulary, const std::vector<GenreWord>& ownWords)
{
    SectionShapeTable table;
    for (const auto& label : tarnik::sectionLabels (vocabulary))
    {
        table.baseNames.add (label.word);
        table.names.add (displayWordIn (label.word, ownWords));
        table.shapes.add (shapeWord (tarnik::defaultShapeForKey (label.key)));
    }

    table.names = withoutTwins (table.names, table.baseNames);
    return table;
}

SectionShapeTable sectionShapeTable (tarnik::Vocabulary vocabulary)
{
    return sectionShapeTableFor (vocabulary, genreSectionWords());
}
