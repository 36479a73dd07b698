#include "Editors/QvxSettingsWindow.h"

#include "Editors/SettingsPageBody.h"
#include "Kit/BoxPainter.h"
#include "Kit/Callbacks.h"
#include "Kit/FocusableButton.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"
#include "Kit/SetAndRepaint.h"

static constexpr int buttonHeight = 24;

/** Leads to a page. */
class QvxSettingsWindow::NavButton : public FocusableButton
{
public:
    explicit NavButton (const juce::String& pageTitle)
        : FocusableButton (pageTitle)
    {
        setMouseCursor (juce::MouseCursor::PointingHandCursor);
    }

    void setSelected (bool shouldBeSelected) { setAndRepaint (*this, selected, shouldBeSelected); }

private:
    void paintButton (juce::Graphics& g, bool highlighted, bool) override
    {
        constexpr float corner = 6.0f;
        if (selected)
            drawBox (g, getLocalBounds(), Palette::accent, Palette::accentOutline, corner);
        else if (highlighted)
            drawBox (g, getLocalBounds(), juce::Colours::white.withAlpha (0.025f), {}, corner);

        g.setColour (selected ? Palette::textOnAccent : Palette::softText);
        drawElidedText (g,
                        selected ? boldFont (13.0f) : plainFont (13.0f),
                        getButtonText(),
                        getLocalBounds().withTrimmedLeft (10));
    }

    bool selected = false;
};

//==============================================================================
QvxSettingsWindow::QvxSettingsWindow()
    : FadingPanel (Look::page),
      body (std::make_unique<PageBody>())
{
    viewport.setViewedComponent (body.get(), false);
    viewport.setScrollBarsShown (true, false);
    addAndMakeVisible (viewport);

    closeButton.onClick = [this] { closeAndNotify(); };
    resetButton.onClick = passOnTo (onResetToDefaults);
    for (auto* button : { &resetButton, &closeButton })
    {
        button->setCompact (true);
        addAndMakeVisible (button);
    }

    refreshTexts();
}

QvxSettingsWindow::~QvxSettingsWindow() = default;

void QvxSettingsWindow::refreshTexts()
{
    resetButton.setButtonText (TRANS ("Reset to defaults"));
    closeButton.setButtonText (TRANS ("Close"));
    resized();
    repaint();
}

//==============================================================================
void QvxSettingsWindow::setPages (std::vector<QvxSettingsPageSpec> settingsPages,
                                  std::vector<QvxSettingsPageSpec> toolsPages)
{
    settingsCount = static_cast<int> (settingsPages.size());
    pages = std::move (settingsPages);
    std::move (toolsPages.begin(), toolsPages.end(), std::back_inserter (pages));

    currentPage = juce::jlimit (0, juce::jmax (0, static_cast<int> (pages.size()) - 1), currentPage);
    rebuildNavButtons();
    rebuildBody();
    refreshTexts();
}

void QvxSettingsWindow::showPage (int index)
{
    const auto target = juce::jlimit (0, juce::jmax (0, static_cast<int> (pages.size()) - 1), index);
    if (target == currentPage)
        return;

    storeShownValues();
    currentPage = target;
    rebuildBody();
    resized();
}

/** Keeps what the user has set on the page in sight for when it is shown again. */
void QvxSettingsWindow::storeShownValues()
{
    auto& groups = pages[static_cast<size_t> (currentPage)].groups;
    for (size_t group = 0; group < groups.size(); ++group)
        for (size_t row = 0; row < groups[group].rows.size(); ++row)
            body->readRowState (static_cast<int> (group), static_cast<int> (row), groups[group].rows[row]);
}

void QvxSettingsWindow::rebuildNavButtons()
{
    navButtons.clear();
    for (auto& page : pages)
    {
        const auto index = static_cast<int> (navButtons.size());
        auto& button = *navButtons.emplace_back (std::make_unique<NavButton> (page.title));
        button.onClick = [this, index] { showPage (index); };
        addAndMakeVisible (button);
    }
}

void QvxSettingsWindow::rebuildBody()
{
    for (size_t i = 0; i < navButtons.size(); ++i)
        navButtons[i]->setSelected (static_cast<int> (i) == currentPage);

    body->onRowAction = [this, page = currentPage] (int group, int row) { callSafely (onRowAction, page, group, row); };
    body->setPage (pages.empty() ? QvxSettingsPageSpec() : pages[static_cast<size_t> (currentPage)]);
}

//==============================================================================
/** The entry of a list at an index, or nothing. */
template <typename Entry>
static const Entry* entryAt (const std::vector<Entry>& list, int index)
{
    return juce::isPositiveAndBelow (index, static_cast<int> (list.size())) ? &list[static_cast<size_t> (index)]
                                                                            : nullptr;
}

QvxSettingsRowSpec QvxSettingsWindow::getRowSpec (int page, int group, int row) const
{
    const auto* pageSpec = entryAt (pages, page);
    const auto* groupSpec = pageSpec != nullptr ? entryAt (pageSpec->groups, group) : nullptr;
    const auto* rowSpec = groupSpec != nullptr ? entryAt (groupSpec->rows, row) : nullptr;
    if (rowSpec == nullptr)
        return {};

    auto spec = *rowSpec;
    if (page == currentPage)
        body->readRowState (group, row, spec);
    return spec;
}

void QvxSettingsWindow::setRowButtonText (int page, int group, int row, const juce::String& text)
{
    if (auto* rowInSight = body->findRow (group, row); rowInSight != nullptr && page == currentPage)
        rowInSight->setButtonText (text);
}

void QvxSettingsWindow::setRowValueText (int page, int group, int row, const juce::String& text)
{
    if (auto* rowInSight = body->findRow (group, row); rowInSight != nullptr && page == currentPage)
        rowInSight->setValueText (text);
}

void QvxSettingsWindow::setStatusText (const juce::String& newText) { setAndRepaint (*this, statusText, newText); }

//==============================================================================
void QvxSettingsWindow::resized()
{
    const auto fit = [] (int most, int available, double share)
    { return juce::jmin (most, static_cast<int> (available * share)); };
    card = getLocalBounds().withSizeKeepingCentre (fit (940, getWidth(), 0.96), fit (680, getHeight(), 0.94));

    auto area = card;
    footer = area.removeFromBottom (46);
    navigation = area.removeFromLeft (186);
    layoutNavigation();
    layoutFooter();

    viewport.setBounds (area.reduced (24, 0).withTrimmedTop (20).withTrimmedBottom (24));

    // The scroll bar comes and goes with the height, and takes some of the width.
    for (int pass = 0; pass < 2; ++pass)
        body->layoutRows (viewport.getMaximumVisibleWidth());
}

void QvxSettingsWindow::layoutNavigation()
{
    auto column = navigation.reduced (10, 14);
    const auto placeHeading = [&column]
    {
        const auto heading = column.removeFromTop (10).withTrimmedLeft (6);
        column.removeFromTop (5);
        return heading;
    };

    settingsHeading = settingsCount > 0 ? placeHeading() : juce::Rectangle<int>();
    toolsHeading = {};
    for (int i = 0; i < static_cast<int> (navButtons.size()); ++i)
    {
        if (i == settingsCount)
        {
            column.removeFromTop (14);
            toolsHeading = placeHeading();
        }

        navButtons[static_cast<size_t> (i)]->setBounds (column.removeFromTop (31));
        column.removeFromTop (3);
    }
}

void QvxSettingsWindow::layoutFooter()
{
    auto row = footer.reduced (16, 0).withTrimmedTop (11).withHeight (buttonHeight);
    closeButton.setBounds (row.removeFromRight (closeButton.getIdealWidth()));
    row.removeFromRight (8);
    resetButton.setBounds (row.removeFromRight (resetButton.getIdealWidth()));
    row.removeFromRight (16);
    statusArea = row;
}

//==============================================================================
void QvxSettingsWindow::paint (juce::Graphics& g)
{
    paintPanel (g, Palette::strongLine);

    {
        const juce::Graphics::ScopedSaveState state (g);
        juce::Path shape;
        shape.addRoundedRectangle (card.toFloat(), cornerSize());
        g.reduceClipRegion (shape);

        g.setColour (Palette::surface);
        g.fillRect (navigation);
        g.fillRect (footer);
        g.setColour (Palette::line);
        g.fillRect (navigation.withLeft (navigation.getRight() - 1));
        g.fillRect (footer.withHeight (1));
    }
    outlineBox (g, card, Palette::strongLine, cornerSize());

    g.setColour (Palette::quietText);
    g.setFont (makeCapsFont (10.0f));
    g.drawText (TRANS ("SETTINGS"), settingsHeading, juce::Justification::centredLeft, false);
    g.drawText (TRANS ("TOOLS"), toolsHeading, juce::Justification::centredLeft, false);
    drawElidedText (g, plainFont (11.0f), statusText, statusArea);
}
