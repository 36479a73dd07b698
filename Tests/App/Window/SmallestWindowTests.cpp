#include "Frame/QvxMainView.h"
#include "Shell/InterfaceLanguage.h"
#include "UI/Kit/InstalledLook.h"

#include <gtest/gtest.h>

// What can be read in the smallest window, in every language.

static constexpr int width = 900, height = 600;

/** Whether an area shows nothing but its background. */
static bool isBare (juce::Component& component, juce::Rectangle<int> area)
{
    const auto picture = component.createComponentSnapshot (area);
    for (int y = 0; y < picture.getHeight(); ++y)
        for (int x = 0; x < picture.getWidth(); ++x)
            if (picture.getPixelAt (x, y) != picture.getPixelAt (0, 0))
                return false;
    return true;
}

TEST (SmallestWindow, NamesTheStepsOfTheAssistantInFull)
{
    constexpr int margin = 22, leastGap = 6, mostGaps = 3;
    const InstalledLook look;
    for (auto* language : { "en", "de", "fr", "es" })
    {
        applyLanguage (language);
        QvxAssistantView view;
        view.setSize (width - mostGaps * leastGap, height);
        for (auto kind : { MaterialKind::unknown, MaterialKind::fullMix, MaterialKind::tracks })
        {
            view.setMaterialKind (kind);
            for (auto step : assistantStepsForKind (kind))
            {
                view.goToStep (step); // its title is bold
                EXPECT_TRUE (isBare (view, view.getStepsArea().withX (view.getWidth() - margin).withWidth (margin)))
                    << language << ": " << stepTitle (step, kind);
            }
        }
    }
    applyLanguage ("en");
}

static void expectRoomForButtons (juce::Component& parent, const juce::String& place)
{
    for (auto* child : parent.getChildren())
    {
        if (! child->isVisible())
            continue;
        if (const auto* button = dynamic_cast<QvxButton*> (child))
            EXPECT_GE (button->getWidth(), button->getIdealWidth()) << place << ": " << button->getButtonText();
        expectRoomForButtons (*child, place);
    }
}

TEST (SmallestWindow, HasRoomForTheTextOfEveryButton)
{
    const InstalledLook look;
    for (juce::String language : { "en", "de", "fr", "es" })
    {
        applyLanguage (language);
        QvxMainView view;
        view.setSize (width, height);
        view.assistant.setMaterialKind (MaterialKind::tracks);
        for (auto screen : { QvxMainView::arrangementScreen, QvxMainView::assistantScreen })
        {
            view.showScreen (screen);
            expectRoomForButtons (view, language + ", screen " + juce::String (screen));
        }
        for (auto* panel : std::initializer_list<FadingPanel*> { &view.settingsPanel,
                                                                 &view.templateEditor,
                                                                 &view.genreEditor,
                                                                 &view.aboutPanel,
                                                                 &view.helpPanel,
                                                                 &view.saveTemplateOverlay })
        {
            panel->setOpen (true, false);
            expectRoomForButtons (*panel, language + ", panel");
        }
    }
    applyLanguage ("en");
}
