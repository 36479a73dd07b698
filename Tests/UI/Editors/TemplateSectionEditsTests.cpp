#include "Editors/TemplateSectionEdits.h"

#include <gtest/gtest.h>

namespace
{
TemplateSectionEdits::Sections makeSections (std::initializer_list<int> lengths)
{
    TemplateSectionEdits::Sections sections;
    for (auto bars : lengths)
        sections.push_back ({ "Verse", bars, 50.0, 0, true, {} });
    return sections;
}

juce::String lengthsOf (const TemplateSectionEdits& edits)
{
    juce::StringArray lengths;
    for (auto& section : edits.getSections())
        lengths.add (juce::String (section.bars));
    return lengths.joinIntoString (" ");
}
} // namespace

TEST (TemplateSectionEdits, EveryEditKeepsTheLengthAndFourBarsOfEachSection)
{
    const auto split = [] (int index, int bar) { return [=] (auto& edits) { edits.splitSection (index, bar); }; };
    const auto merge = [] (int index) { return [=] (auto& edits) { edits.mergeWithPrevious (index); }; };
    const auto drag = [] (int boundary, int bar)
    {
        return [=] (auto& edits)
        {
            edits.startBoundaryDrag (boundary);
            edits.dragBoundaryTo (bar);
            edits.finishBoundaryDrag();
        };
    };

    struct Case
    {
        std::initializer_list<int> before;
        std::function<void (TemplateSectionEdits&)> edit;
        const char* after;
    };
    const Case cases[] = {
        { { 16, 16 }, split (0, 13), "12 4 16" }, { { 16, 16 }, split (0, 1), "4 12 16" },
        { { 16, 16 }, split (1, 23), "16 8 8" }, // halfway between two bars of the grid
        { { 16, 16 }, split (2, 23), "16 16" },   { { 7, 9 }, split (0, 4), "7 9" },
        { { 8, 8, 8 }, drag (2, 3), "8 4 12" },   { { 8, 8, 8 }, drag (2, 30), "8 12 4" },
        { { 8, 8, 8 }, drag (2, 16), "8 7 9" },   { { 4, 4 }, drag (1, 8), "4 4" },
        { { 8, 16, 4 }, merge (1), "24 4" },      { { 8, 16, 4 }, merge (0), "8 16 4" },
    };
    for (auto& [before, edit, after] : cases)
    {
        TemplateSectionEdits edits;
        int reported = 0;
        edits.onEdited = [&reported] { ++reported; };

        edits.show (makeSections (before), true);
        const auto lengthsBefore = lengthsOf (edits);
        edit (edits);
        EXPECT_EQ (lengthsOf (edits), after);

        const auto isEdit = lengthsBefore != after;
        EXPECT_EQ (reported, isEdit ? 1 : 0) << after;
        EXPECT_EQ (edits.canUndo(), isEdit) << after;
        edits.undo();
        EXPECT_EQ (lengthsOf (edits), lengthsBefore);

        edits.show (makeSections (before), false); // built in
        edit (edits);
        EXPECT_EQ (lengthsOf (edits), lengthsBefore);
    }
}

TEST (TemplateSectionEdits, ANewWordBringsItsShape)
{
    TemplateSectionEdits edits;
    edits.setWordTable ({ { "Lift", "Fall", "Loop" }, { "Build", "Outro", "Drop" }, { "rising", "falling", "flat" } });
    edits.show (makeSections ({ 8, 8 }), true);

    edits.renameSection (0, "Fall", "Outro");
    const auto& renamed = edits.getSections()[0];
    EXPECT_EQ (renamed.word, "Fall");
    EXPECT_EQ (renamed.shape, 2);
    EXPECT_FALSE (renamed.shapeMeasured);

    edits.renameSection (0, "Fall", "Outro");
    edits.renameSection (1, "Unheard of", {});
    EXPECT_TRUE (edits.getSections()[1].shapeMeasured);

    edits.undo();
    edits.undo();
    EXPECT_FALSE (edits.canUndo());
    EXPECT_EQ (edits.getSections()[0].word, "Verse");
}
