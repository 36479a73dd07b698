#include "Import/QvxAssistantView.h"
#include "Support/Pictures.h"
#include "UI/Kit/InstalledLook.h"

#include <gtest/gtest.h>

/** A view as the window fills it for a piece of 96 bars. */
class AssistantSheet : public testing::Test
{
protected:
    AssistantSheet()
    {
        view.setSize (1280, 760);
        view.setGridResult (124.0, 0.02, 96, true, true);
        std::vector<float> positions, strengths;
        for (int hit = 0; hit < 32; ++hit)
        {
            positions.push_back (static_cast<float> (hit) + 0.01f);
            strengths.push_back (hit % 4 == 1 ? 1.0f : hit % 2 == 0 ? 0.6f : 0.3f);
        }
        view.setGridHits (positions, strengths);
        view.setGridHitSources ("Kick, Snare top");
    }

    void show (AssistantStep step, const juce::String& name)
    {
        view.goToStep (step);
        writePicture (view, "Assistant, " + name);
    }

    const InstalledLook look;
    QvxAssistantView view;
};

TEST_F (AssistantSheet, BeforeAnythingIsLoaded)
{
    show (AssistantStep::drop, "first start");

    using State = QvxExampleTiles::State;
    using Icon = QvxExampleTiles::Icon;
    view.setExamples ({ { "Night Drive",
                          "Eight stems of a house track",
                          "Load these 8 files",
                          "on disk",
                          State::onDisk,
                          Icon::stems },
                        { "Warehouse Loops", "Twelve techno loops", {}, "64 MB", State::notDownloaded, Icon::loops },
                        { "Harbour Lights",
                          "Connection lost. Click to resume.",
                          {},
                          "31 MB",
                          State::connectionLost,
                          Icon::fullTrack,
                          0.4 },
                        { "Second Sun", "Stems of a trance track", {}, {}, State::soon, Icon::stems } });
    view.setRecentFolders ({ { "Midnight Harbour stems", juce::String::fromUTF8 ("14 tracks · today, 09:05"), true },
                             { "Loops for the club", juce::String::fromUTF8 ("9 tracks · yesterday"), true },
                             { "Old drive project", "drive not connected", false } });
    show (AssistantStep::drop, "with folders and examples");
    show (AssistantStep::grid, "grid before a load");
}

TEST_F (AssistantSheet, SeveralTracks)
{
    view.setMaterialKind (MaterialKind::tracks);
    view.setTrackCount (14);
    view.setLoadStage (LoadStage::reading);
    view.setBusy (true);
    view.setProgress ("Reading 5 of 14 files", "Snare top.wav", 0.36);
    show (AssistantStep::drop, "tracks 1, loading");

    view.setGridPlaying (true);
    view.setGridPlayPosition (10.5);
    show (AssistantStep::grid, "tracks 2, grid");

    std::vector<RoleCheckRow> rows;
    for (auto* name : { "Kick", "Snare top", "Hats", "Sub bass", "Pad wide", "Lead vocal", "Riser" })
    {
        const auto role = static_cast<int> (rows.size());
        rows.push_back ({ name, role, {}, role != 4 });
        for (int bar = 0; bar < 96; ++bar)
            rows.back().levels.push_back (
                bar / 16 % 3 == role % 3 ? 0.1f : 0.5f + 0.4f * std::sin (0.4f * static_cast<float> (bar)));
    }
    view.setRoleRows (rows);
    show (AssistantStep::roles, "tracks 3, roles");

    view.setTemplateItems ({ "House, 5 sections", "Techno, long intro" }, "Chosen by tempo: 124 BPM");
    view.setTargetLength (96, 216);
    view.setTemplateNote ("Intro from the drums, one breakdown, two drops. 7 of 7 tracks are used.");
    view.setPlan ({ "House, 5 sections",
                    0,
                    { { "Intro", 16 }, { "Build-up", 8 }, { "Drop", 32 }, { "Breakdown", 16 }, { "Outro", 24 } } });
    show (AssistantStep::build, "tracks 4, template");
}

TEST_F (AssistantSheet, FinishedMix)
{
    view.setMaterialKind (MaterialKind::fullMix);
    view.setTrackCount (1);
    view.setLoadStage (LoadStage::finished);
    view.setProgress ("Done", "Harbour Lights.wav", -1.0);
    show (AssistantStep::drop, "mix 1, loaded");
    show (AssistantStep::grid, "mix 2, grid");

    auto& editor = view.getSectionEditor();
    std::vector<BandPoint> energies;
    for (int record = 0; record < 96 * 64; ++record)
    {
        const auto bar = record / 64;
        const auto beat = 1.0f - static_cast<float> (record % 16) / 16.0f;
        const auto isDrop = (bar >= 24 && bar < 48) || (bar >= 64 && bar < 88);
        energies.push_back ({ (isDrop ? 0.9f : 0.1f) * beat, isDrop ? 0.5f : 0.4f, bar < 16 ? 0.1f : 0.3f * beat });
    }
    editor.setSong (96, 240.0 / 124.0);
    editor.setBandEnergies (energies);
    editor.setSections ({ { 1, "Intro", "intro" },
                          { 17, "Build-up", "buildup" },
                          { 25, "Drop", "drop" },
                          { 49, "Breakdown", "breakdown" },
                          { 65, "Drop", "drop" },
                          { 89, "Outro", "outro" } });
    editor.setTempoNote (juce::String::fromUTF8 ("124.00 BPM  ·  96 bars"));
    editor.setPlayheadBar (30.5);
    show (AssistantStep::sections, "mix 3, sections");
}
