#include "Editors/GuidedTour.h"
#include "Editors/HelpPages.h"
#include "Editors/ProductInformation.h"
#include "Editors/QvxAboutWindow.h"
#include "Editors/QvxHelpWindow.h"
#include "Editors/QvxSettingsWindow.h"
#include "Frame/QvxHeaderBar.h"
#include "Support/Pictures.h"
#include "UI/Arrange/ExampleArrangement.h"
#include "UI/Editors/ExampleSettings.h"
#include "UI/Kit/InstalledLook.h"

#include <gtest/gtest.h>

namespace
{
/** The program as it looks with a song, and a panel over it. */
struct PanelPictures : testing::Test, juce::Component
{
    PanelPictures()
    {
        addAndMakeVisible (header);
        addAndMakeVisible (arrangeView);
        setSize (1440, 900);
        header.setBounds (getLocalBounds().removeFromTop (38));
        arrangeView.setBounds (getLocalBounds().withTrimmedTop (38));
        fillWithExample (arrangeView);
    }

    void cover (juce::Component& panel)
    {
        addChildComponent (panel);
        panel.setBounds (getLocalBounds());
    }

    void open (FadingPanel& panel)
    {
        cover (panel);
        panel.setOpen (true, false);
    }

    /** Asks where a part of a screen lies on the whole window. */
    std::function<juce::Rectangle<int>()> areaOf (juce::Component& part)
    {
        return [this, &part] { return getLocalArea (&part, part.getLocalBounds()); };
    }

    const InstalledLook look;
    QvxHeaderBar header;
    QvxArrangeView arrangeView;
};
} // namespace

TEST_F (PanelPictures, Settings)
{
    QvxSettingsWindow settings;
    open (settings);
    const auto pages = exampleSettings();
    settings.setPages (pages, {});
    for (int page = 0; page < static_cast<int> (pages.size()); ++page)
    {
        settings.showPage (page);
        writePicture (*this, "Settings, " + pages[static_cast<size_t> (page)].title);
    }
}

TEST_F (PanelPictures, About)
{
    QvxAboutWindow about;
    open (about);
    about.setContent ("Quorvex",
                      "Measures an arrangement, names its weak spots, and builds a counter-proposal from your own "
                      "material.",
                      { { "Version", "1.0.3 (3bd986d)" },
                        { "Built", "2026-12-20" },
                        { "System", "Windows 11" },
                        { "Contact", ProductInformation::supportAddress },
                        { "Rights", "All rights reserved by the makers of Quorvex" } },
                      { "Built with JUCE v9.0.2, juce.com",
                        "Signalsmith Stretch is MIT licensed.",
                        "SQLite is in the public domain, sqlite.org" });
    about.setLinks (ProductInformation::websiteAddress, nullptr, nullptr, nullptr);
    writePicture (*this, "About");

    juce::Image logo (juce::Image::ARGB, 64, 64, true);
    juce::Graphics (logo).fillAll (juce::Colours::orange);
    about.setLogo (logo);
    about.setUpdateNote ("Version 1.0.4 is available.");
    about.setAvailableUpdate ("https://quorvex.example/setup.exe");
    writePicture (*this, "About, with a picture and an update");
}

TEST_F (PanelPictures, Help)
{
    QvxHelpWindow help;
    open (help);
    for (int step = 0; step <= 4; ++step)
    {
        help.showPage (step);
        writePicture (*this, "Help at step " + juce::String (step));
    }
}

TEST_F (PanelPictures, Tour)
{
    QvxTourOverlay overlay;
    cover (overlay);
    TourStage stage;
    stage.expandSideDock = [this] { arrangeView.setSideDockCollapsed (false); };
    stage.importTab = [this] { return getLocalArea (&header.tabs, header.tabs.getTabBounds (0)); };
    stage.arrangementTab = [this] { return getLocalArea (&header.tabs, header.tabs.getTabBounds (1)); };
    stage.versionBar = areaOf (arrangeView.getVersionBar());
    stage.sectionRuler = areaOf (arrangeView.getRuler());
    stage.sideDock = areaOf (arrangeView.getSideDock());
    stage.exportButton = areaOf (arrangeView.getTransportBar().getExportButton());

    startGuidedTour (overlay, stage, 0, {});
    for (int step = 1; overlay.isRunning(); ++step, overlay.next())
        writePicture (*this, "Tour, step " + juce::String (step));
}
