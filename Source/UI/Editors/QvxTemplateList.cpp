#include "Editors/QvxTemplateList.h"

#include "Editors/OwnershipIcons.h"
#include "Editors/TemplateTexts.h"
#include "Kit/BoxPainter.h"
#include "Kit/Callbacks.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"
#include "Kit/Rounding.h"
#include "Kit/SetAndRepaint.h"

static constexpr int margin = 8; ///< above the first row and below the last
static constexpr int sideMargin = 20;
static constexpr int iconWidth = 14;

QvxTemplateList::QvxTemplateList() { setMouseCursor (juce::MouseCursor::PointingHandCursor); }

//==============================================================================
void QvxTemplateList::setTemplates (std::vector<QvxTemplateEntry> newTemplates)
{
    templates = std::move (newTemplates);
    select (selectedKey);
}

void QvxTemplateList::select (const juce::String& key)
{
    selectedKey = key;
    if (selectedEntry() == nullptr)
        selectedKey = templates.empty() ? juce::String() : templates.front().key;

    expandSelectionGroup();
    scrollSelectionIntoView();
    repaint();
}

const QvxTemplateEntry* QvxTemplateList::selectedEntry() const
{
    const auto found = std::ranges::find (templates, selectedKey, &QvxTemplateEntry::key);
    return selectedKey.isEmpty() || found == templates.end() ? nullptr : &*found;
}

void QvxTemplateList::setSelectedSections (std::vector<QvxTemplateRows::Section> newSections)
{
    const auto selected = std::ranges::find_if (templates, [this] (auto& entry) { return isSelected (entry); });
    if (selected != templates.end())
        selected->sections = std::move (newSections);
}

//==============================================================================
std::vector<QvxTemplateList::Group> QvxTemplateList::buildGroups() const
{
    std::vector<Group> groups;
    const auto groupOf = [&] (const QvxTemplateEntry& entry) -> Group&
    {
        const auto genreName = entry.genreName.trim();
        const auto found = std::ranges::find (groups, genreName, &Group::genreName);
        return found != groups.end() ? *found : groups.emplace_back (Group { genreName, {} });
    };

    // Genres that only own templates use come after the others.
    for (auto builtIn : { true, false })
        for (auto& entry : templates)
            if (entry.builtIn == builtIn)
                groupOf (entry);

    for (auto& entry : templates)
        groupOf (entry).entries.push_back (&entry);
    return groups;
}

std::vector<QvxTemplateList::Row> QvxTemplateList::buildRows() const
{
    constexpr int headerHeight = 26, templateHeight = 28;
    std::vector<Row> rows;
    auto bottom = margin - listScroll;
    const auto addRow = [&] (const Group& group, const QvxTemplateEntry* entry, int height)
    {
        rows.push_back (
            { entry, group.genreName, static_cast<int> (group.entries.size()), { 0, bottom, getWidth(), height } });
        bottom += height;
    };

    for (auto& group : buildGroups())
    {
        addRow (group, nullptr, headerHeight);
        if (! collapsedGroups.contains (group.genreName))
            for (auto* entry : group.entries)
                addRow (group, entry, templateHeight);
    }
    return rows;
}

int QvxTemplateList::rowAt (juce::Point<int> place) const
{
    const auto rows = buildRows();
    const auto found = std::ranges::find_if (rows, [&] (auto& row) { return row.bounds.contains (place); });
    return getLocalBounds().contains (place) && found != rows.end() ? static_cast<int> (found - rows.begin()) : -1;
}

void QvxTemplateList::expandSelectionGroup()
{
    if (auto* entry = selectedEntry())
        collapsedGroups.removeString (entry->genreName.trim());
}

void QvxTemplateList::setCurrentGenre (const juce::String& genreName)
{
    if (currentGenre == genreName)
        return;

    currentGenre = genreName;
    collapsedGroups.clear();
    for (auto& group : buildGroups())
        if (group.genreName != genreName
            && std::ranges::all_of (group.entries, [] (auto* entry) { return entry->builtIn; }))
            collapsedGroups.add (group.genreName);

    expandSelectionGroup();
    scrollSelectionIntoView();
    repaint();
}

//==============================================================================
int QvxTemplateList::contentHeight() const
{
    const auto rows = buildRows();
    return rows.empty() ? 2 * margin : rows.back().bounds.getBottom() + listScroll + margin;
}

int QvxTemplateList::maxListScroll() const { return juce::jmax (0, contentHeight() - getHeight()); }

void QvxTemplateList::scrollTo (int newScroll)
{
    setAndRepaint (*this, listScroll, juce::jlimit (0, maxListScroll(), newScroll));
}

void QvxTemplateList::scrollSelectionIntoView()
{
    scrollTo (listScroll);
    for (auto& row : buildRows())
    {
        if (row.entry == nullptr || ! isSelected (*row.entry))
            continue;

        if (row.bounds.getY() < margin)
            scrollTo (listScroll + row.bounds.getY() - margin);
        else if (row.bounds.getBottom() > getHeight() - margin)
            scrollTo (listScroll + row.bounds.getBottom() - getHeight() + margin);
        return;
    }
}

void QvxTemplateList::resized() { scrollTo (listScroll); }

void QvxTemplateList::mouseWheelMove (const juce::MouseEvent& event, const juce::MouseWheelDetails& wheel)
{
    scrollTo (listScroll - roundToEven (static_cast<double> (wheel.deltaY) * 30.0));
    setAndRepaint (*this, hoveredRow, rowAt (event.getPosition()));
}

//==============================================================================
void QvxTemplateList::mouseMove (const juce::MouseEvent& event)
{
    setAndRepaint (*this, hoveredRow, rowAt (event.getPosition()));
}

void QvxTemplateList::mouseExit (const juce::MouseEvent&) { setAndRepaint (*this, hoveredRow, -1); }

void QvxTemplateList::mouseDown (const juce::MouseEvent& event)
{
    const auto index = rowAt (event.getPosition());
    if (index < 0)
        return;

    const auto row = buildRows()[index];
    if (row.entry != nullptr)
    {
        callSafely (onTemplateClicked, row.entry->key);
        return;
    }

    if (collapsedGroups.contains (row.genreName))
        collapsedGroups.removeString (row.genreName);
    else
        collapsedGroups.add (row.genreName);
    hoveredRow = -1;
    scrollTo (listScroll);
    repaint();
}

//==============================================================================
void QvxTemplateList::paint (juce::Graphics& g)
{
    juce::Path column; // with the round corner of the panel that it stands in
    column.addRoundedRectangle (0, 0, getWidth(), getHeight(), 10.0f, 10.0f, false, false, true, false);
    g.reduceClipRegion (column);
    g.fillAll (Palette::surface);

    const auto rows = buildRows();
    for (int i = 0; i < static_cast<int> (rows.size()); ++i)
    {
        if (! rows[i].bounds.intersects (getLocalBounds()))
            continue;
        if (rows[i].entry != nullptr)
            drawTemplate (g, rows[i], i == hoveredRow);
        else
            drawHeader (g, rows[i], i == hoveredRow);
    }

    drawScrollThumb (g);
    g.setColour (Palette::line);
    g.fillRect (getLocalBounds().removeFromRight (1));
}

static void washHovered (juce::Graphics& g, juce::Rectangle<int> row)
{
    g.setColour (juce::Colours::white.withAlpha (0.025f));
    g.fillRect (row);
}

/** The triangle beside a group's name: it points to the right while the group is folded, else down. */
static juce::Path makeFoldTriangle (bool isFolded)
{
    juce::Path triangle;
    triangle.addTriangle (-2.1f, -3.5f, 2.8f, 0.0f, -2.1f, 3.5f);
    if (! isFolded)
        triangle.applyTransform (juce::AffineTransform::rotation (juce::MathConstants<float>::halfPi));
    return triangle;
}

void QvxTemplateList::drawHeader (juce::Graphics& g, const Row& row, bool hovered) const
{
    if (hovered)
        washHovered (g, row.bounds);

    auto area = row.bounds.reduced (sideMargin, 0);
    const auto foldBox = area.removeFromLeft (iconWidth).toFloat();
    const auto label = row.genreName.isEmpty() ? TRANS ("Other") : row.genreName;

    g.setColour (hovered ? Palette::softText : Palette::quietText);
    g.fillPath (makeFoldTriangle (collapsedGroups.contains (row.genreName)),
                juce::AffineTransform::translation (foldBox.getCentreX() - 2.0f, foldBox.getCentreY()));
    drawElidedText (g,
                    boldFont (11.0f),
                    toUpperCaseLatin1 (joinWithDot (label, juce::String (row.templateCount))),
                    area);
}

/** Draws the badge of an own template at the right end of the area, and takes its place off the area. */
static void drawOwnBadge (juce::Graphics& g, juce::Rectangle<int>& area, juce::Colour colour)
{
    constexpr int badgeHeight = 14, gap = 6;
    const auto font = boldFont (9.0f);
    const auto text = TRANS ("YOURS");
    const auto place = area.removeFromRight (textWidth (font, text) + 9);
    const auto badge = place.withSizeKeepingCentre (place.getWidth(), badgeHeight);
    area.removeFromRight (gap);

    drawBox (g, badge, Palette::accentSurface, Palette::accentOutline, 3.0f);
    g.setColour (colour);
    drawElidedText (g, font, text, badge, juce::Justification::centred);
}

void QvxTemplateList::drawTemplate (juce::Graphics& g, const Row& row, bool hovered) const
{
    const auto& entry = *row.entry;
    const auto selected = isSelected (entry);
    if (selected)
    {
        g.setColour (Palette::accentSurface);
        g.fillRect (row.bounds);
        g.setColour (Palette::accent);
        g.fillRect (row.bounds.withWidth (2));
    }
    else if (hovered)
    {
        washHovered (g, row.bounds);
    }

    auto area = row.bounds.reduced (sideMargin, 0);
    const auto ownColour = selected ? Palette::accentHover : Palette::accent;
    drawOwnershipIcon (g,
                       entry.builtIn,
                       area.removeFromLeft (iconWidth),
                       entry.builtIn ? Palette::strongLine : ownColour);
    area.removeFromLeft (6);

    if (entry.bars > 0)
    {
        const auto font = plainFont (11.0f);
        const auto bars = barsText (entry.bars);
        g.setColour (selected ? Palette::accent : Palette::quietText);
        drawElidedText (g,
                        font,
                        bars,
                        area.removeFromRight (textWidth (font, bars) + 1),
                        juce::Justification::centredRight);
        area.removeFromRight (8);
    }

    if (! entry.builtIn)
        drawOwnBadge (g, area, ownColour);

    g.setColour (selected ? Palette::text : entry.builtIn ? Palette::quietText : Palette::softText);
    drawElidedText (g, boldFont (12.5f), entry.name, area);
}

void QvxTemplateList::drawScrollThumb (juce::Graphics& g) const
{
    const auto furthest = maxListScroll();
    if (furthest <= 0)
        return;

    const auto track = getHeight() - 2 * margin;
    const auto length = juce::jmax (24, getHeight() * track / contentHeight());
    const auto offset = (track - length) * listScroll / furthest;
    g.setColour (Palette::quietText.withAlpha (0.45f));
    g.fillRoundedRectangle (juce::Rectangle (getWidth() - 8, margin + offset, 4, length).toFloat(), 2.0f);
}
