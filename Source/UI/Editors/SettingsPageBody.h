#pragma once

#include "Editors/QvxSettingsRow.h"
#include "Editors/QvxSettingsWindow.h"

/** One page of the settings as it scrolls: its title and explanation, then the rows under their headings. */
class QvxSettingsWindow::PageBody : public juce::Component
{
public:
    /** Called when the user has used the control of a row. */
    std::function<void (int group, int row)> onRowAction;

    /** Takes the rows of a page in place of all that stood here. */
    void setPage (const QvxSettingsPageSpec& page);

    /** Places the rows at a width and takes the height that they need. */
    void layoutRows (int width);

    /** The row at a place in its page, or none. */
    QvxSettingsRow* findRow (int group, int row) const;

    /** Takes over what the control of a row shows now. */
    void readRowState (int group, int row, QvxSettingsRowSpec& spec) const;

    void paint (juce::Graphics& g) override;

private:
    struct Row
    {
        int group, index; ///< its place in the page
        std::unique_ptr<QvxSettingsRow> component;
    };

    struct Heading
    {
        juce::String text;
        int group;
        int top;
    };

    juce::String title, description;
    std::vector<Heading> headings;
    std::vector<Row> rows;
};
