#include "Editors/QvxTemplateList.h"

#include "Kit/Callbacks.h"
#include "Kit/Rounding.h"
#include "Kit/SetAndRepaint.h"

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
