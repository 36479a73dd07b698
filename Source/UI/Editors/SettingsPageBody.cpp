#include "Editors/SettingsPageBody.h"

#include "Kit/Callbacks.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"

static constexpr int titleHeight = 19, descriptionHeight = 12, headingHeight = 10;

/** Gives a row the control that its page asks for. */
static void fillRow (QvxSettingsRow& row, const QvxSettingsRowSpec& spec)
{
    using Kind = QvxSettingsRowSpec::Kind;

    row.setTexts (spec.title, spec.description);
    row.setBadge (spec.badgeShown, spec.badgeText);
    switch (spec.kind)
    {
        case Kind::Slider: row.setSlider (spec.sliderPosition, spec.valueText); break;
        case Kind::Dropdown: row.setDropdown (spec.choices, spec.selectedIndex); break;
        case Kind::LabelledButton: row.setLabelledButton (spec.buttonText, spec.valueText); break;
        case Kind::Button: row.setButton (spec.buttonText); break;
        case Kind::Toggle: row.setToggle (spec.switchOn); break;
        case Kind::Choices: row.setChoices (spec.choices, spec.selectedIndex); break;
        case Kind::Text: break;
    }
}

void QvxSettingsWindow::PageBody::setPage (const QvxSettingsPageSpec& page)
{
    title = page.title;
    description = page.description;
    headings.clear();
    rows.clear();

    for (int group = 0; group < static_cast<int> (page.groups.size()); ++group)
    {
        const auto& [groupTitle, specs] = page.groups[static_cast<size_t> (group)];
        if (! specs.empty())
            headings.push_back ({ toUpperCaseLatin1 (groupTitle), group, 0 });

        for (int index = 0; index < static_cast<int> (specs.size()); ++index)
        {
            auto row = std::make_unique<QvxSettingsRow>();
            fillRow (*row, specs[static_cast<size_t> (index)]);
            row->onChange = [this, group, index] { callSafely (onRowAction, group, index); };
            addAndMakeVisible (*row);
            rows.push_back ({ group, index, std::move (row) });
        }
    }

    repaint();
}

void QvxSettingsWindow::PageBody::layoutRows (int width)
{
    int y = titleHeight + 2 + descriptionHeight;
    for (auto& heading : headings)
    {
        y += 20;
        heading.top = y;
        y += headingHeight + 9;

        for (auto& row : rows)
        {
            if (row.group != heading.group)
                continue;

            row.component->setSize (width, row.component->getHeight());
            row.component->setBounds (0, y, width, row.component->getPreferredHeight());
            y += row.component->getHeight() + 2;
        }
    }

    setSize (width, y);
}

QvxSettingsRow* QvxSettingsWindow::PageBody::findRow (int group, int index) const
{
    for (auto& row : rows)
        if (row.group == group && row.index == index)
            return row.component.get();
    return nullptr;
}

void QvxSettingsWindow::PageBody::readRowState (int group, int index, QvxSettingsRowSpec& spec) const
{
    const auto* row = findRow (group, index);
    if (row == nullptr)
        return;

    spec.selectedIndex = row->getSelectedIndex();
    spec.switchOn = row->getToggleState();
    spec.sliderPosition = row->getSliderValue();
    if (spec.kind == QvxSettingsRowSpec::Slider)
        spec.valueText = row->getValueText();
}

void QvxSettingsWindow::PageBody::paint (juce::Graphics& g)
{
    auto area = getLocalBounds();
    g.setColour (Palette::text);
    drawElidedText (g, plainFont (19.0f), title, area.removeFromTop (titleHeight));
    area.removeFromTop (2);
    g.setColour (Palette::secondaryText);
    drawElidedText (g, plainFont (12.0f), description, area.removeFromTop (descriptionHeight));

    for (auto& heading : headings)
    {
        const auto line = getLocalBounds().withY (heading.top).withHeight (headingHeight);
        g.setColour (Palette::quietText);
        g.setFont (makeCapsFont (10.0f));
        g.drawText (heading.text, line, juce::Justification::centredLeft, false);
        g.setColour (Palette::line);
        g.fillRect (line.translated (0, headingHeight + 6).withHeight (1));
    }
}
