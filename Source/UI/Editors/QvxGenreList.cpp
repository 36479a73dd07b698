#include "Editors/QvxGenreList.h"

#include "Editors/OwnershipIcons.h"
#include "Kit/Callbacks.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"

static constexpr int topMargin = 10; ///< also below the last row
static constexpr int sideMargin = 14;
static constexpr int headerHeight = 30;
static constexpr int rowHeight = 28;

QvxGenreList::QvxGenreList() { setMouseCursor (juce::MouseCursor::PointingHandCursor); }

void QvxGenreList::show (std::vector<GenreWindowEntry> newGenres, int newChosen)
{
    genres = std::move (newGenres);
    chosen = newChosen;
    repaint();
}

//==============================================================================
int QvxGenreList::countGenres (bool builtIn) const
{
    return static_cast<int> (std::ranges::count (genres, builtIn, &GenreWindowEntry::builtIn));
}

int QvxGenreList::headerTop (bool builtIn) const
{
    return builtIn ? topMargin + headerHeight + countGenres (false) * rowHeight : topMargin;
}

juce::Rectangle<int> QvxGenreList::rowBounds (int index) const
{
    const auto headers = genres[index].builtIn ? 2 : 1;
    return { 0, topMargin + headers * headerHeight + index * rowHeight, getWidth(), rowHeight };
}

int QvxGenreList::getPreferredHeight() const
{
    return 2 * topMargin + 2 * headerHeight + static_cast<int> (genres.size()) * rowHeight;
}

void QvxGenreList::mouseDown (const juce::MouseEvent& event)
{
    for (int i = 0; i < static_cast<int> (genres.size()); ++i)
    {
        if (i != chosen && rowBounds (i).contains (event.getPosition()))
        {
            callSafely (onGenreClicked, i);
            return;
        }
    }
}

//==============================================================================
void QvxGenreList::paint (juce::Graphics& g)
{
    drawHeader (g, TRANS ("Yours"), false);
    drawHeader (g, TRANS ("Built in"), true);
    for (int i = 0; i < static_cast<int> (genres.size()); ++i)
        drawGenre (g, i);
}

void QvxGenreList::drawHeader (juce::Graphics& g, const juce::String& label, bool builtIn) const
{
    const auto area = juce::Rectangle (0, headerTop (builtIn), getWidth(), headerHeight).reduced (sideMargin, 0);
    g.setColour (Palette::quietText);
    drawElidedText (g, boldFont (10.0f), toUpperCaseLatin1 (label), area);
    drawElidedText (g,
                    plainFont (10.0f),
                    juce::String (countGenres (builtIn)),
                    area,
                    juce::Justification::centredRight);
}

void QvxGenreList::drawGenre (juce::Graphics& g, int index) const
{
    const auto& genre = genres[index];
    const auto isChosen = index == chosen;
    const auto row = rowBounds (index);
    const auto colour = isChosen ? Palette::accent : Palette::softText;
    if (isChosen)
    {
        g.setColour (Palette::accent.withAlpha (0.13f));
        g.fillRect (row);
    }

    auto area = row.reduced (sideMargin, 0);
    drawOwnershipIcon (g, genre.builtIn, area.removeFromLeft (11), isChosen ? colour : Palette::quietText);
    area.removeFromLeft (8);
    g.setColour (colour);
    drawElidedText (g, isChosen ? boldFont (12.5f) : plainFont (12.5f), genre.name, area);
}
