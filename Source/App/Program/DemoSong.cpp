#include "Program/DemoSong.h"

#include "Analysis/RoleKeys.h"
#include "Basics/Placeholders.h"
#include "Frame/QvxMainView.h"
#include "Planner/GenreTemplates.h"
#include "Rows/BarCurves.h"
#include "Rows/MaterialRows.h"
#include "Rows/TemplateRows.h"

static constexpr size_t laneCount = 8;
using Lanes = std::array<double, laneCount>;

/** A section, and how loud the tracks play in it. */
struct DemoSection
{
    tarnik::SectionSummary summary;
    Lanes levels;
};

static const std::array<DemoSection, 8> demoSections {
    { { { "intro", 1, 16, 0.3 }, { 0.35, 0, 0, 0.25, 0.3, 0, 0.1, 0 } },
      { { "buildup", 17, 32, 0.55 }, { 0.65, 0.45, 0.4, 0.55, 0.5, 0.2, 0.6, 0 } },
      { { "breakdown", 33, 40, 0.22 }, { 0, 0.15, 0, 0.2, 0.55, 0.6, 0.1, 0 } },
      { { "drop", 41, 64, 0.95 }, { 0.95, 0.9, 0.75, 0.7, 0.65, 0.35, 0.2, 0 } },
      { { "breakdown", 65, 80, 0.22 }, { 0, 0.15, 0, 0.2, 0.55, 0.65, 0.1, 0 } },
      { { "drop", 81, 104, 0.95 }, { 0.95, 0.9, 0.8, 0.72, 0.68, 0.4, 0.22, 0 } },
      { { "cooldown", 105, 112, 0.45 }, { 0.45, 0.3, 0.25, 0.4, 0.5, 0.55, 0.1, 0 } },
      { { "outro", 113, 128, 0.3 }, { 0.2, 0, 0, 0.15, 0.35, 0, 0.05, 0 } } }
};

static std::vector<tarnik::AnalysisTrack> demoTracks()
{
    std::vector<tarnik::AnalysisTrack> tracks;

    for (const auto& [name, role] : { std::pair ("Kick", "kick"),
                                      { "Sub", "bass" },
                                      { "Clap", "perc" },
                                      { "Hats", "drums" },
                                      { "Ref Mix", "off" },
                                      { "Lead", "harm" },
                                      { "Vox", "vocal" },
                                      { "Riser", "fx" },
                                      { "Verb", "fx" } })
        tracks.push_back ({ .name = name, .role = role, .roleByName = role });

    tracks.back().sendEffect = true;
    return tracks;
}

//======================================================================================================================
// What they play.

/** The tracks of the build-up come in little by little, and its riser rises. */
static Lanes levelsAt (const DemoSection& section, int bar)
{
    auto levels = section.levels;

    if (section.summary.label == "buildup")
    {
        constexpr size_t riser = 6;
        const auto length = section.summary.endBar - section.summary.startBar;
        const auto position = (bar - section.summary.startBar) / (double) length;

        for (auto& level : levels)
            level *= 0.4 + 0.6 * position;

        levels[riser] = 0.08 + 0.92 * position;
    }

    return levels;
}

static tarnik::sections::FeatureRecord describeBar (int bar, const Lanes& levels)
{
    static const auto tracks = demoTracks();
    static const auto lanes = tarnik::activeTracks (tracks);
    tarnik::sections::FeatureRecord record;

    record.bar = bar;
    record.levels.assign (levels.begin(), levels.end());
    record.activeTracks =
        (int) std::count_if (levels.begin(), levels.end(), [] (double level) { return level > 0.08; });
    record.level = std::accumulate (levels.begin(), levels.end(), 0.0) / laneCount;

    std::array<int, 7> lanesOfRole {};
    for (size_t lane = 0; lane < laneCount; ++lane)
    {
        const auto role = tarnik::roleIndex (lanes[lane]->role);
        record.roleLevels[role] += levels[lane];
        ++lanesOfRole[role];
    }

    for (size_t role = 0; role < lanesOfRole.size(); ++role)
        record.roleLevels[role] /= std::max (1, lanesOfRole[role]);

    return record;
}

Song demoSong()
{
    Song song;
    song.audio.tracks = demoTracks();

    for (const auto& section : demoSections)
    {
        song.analysis.sections.summaries.push_back (section.summary);

        for (int bar = section.summary.startBar; bar <= section.summary.endBar; ++bar)
            song.analysis.sections.features.push_back (describeBar (bar, levelsAt (section, bar)));
    }

    song.bars = lastSectionBar (song.analysis.sections.summaries);
    song.barEnergy = normaliseBarEnergy (song.analysis.sections.features);
    return song;
}

//======================================================================================================================
// What is said about it.

FindingRow demoMaterialNotice (int bars)
{
    return { .title = TRANS ("demo data"),
             .caption = TRANS ("Nothing is loaded yet. Every number on this screen is invented."),
             .detail = TRANS ("The sections, levels and roles are written in code and put through the real seam to the "
                              "analysis. Open the assistant and choose your stem folder to replace them. The dashed "
                              "template curve comes from 1423 annotated tracks; read its shape, not its vertical "
                              "distance."),
             .fromBar = 1,
             .toBar = bars + 1 };
}

static VersionCardInfo
    demoCard (const juce::String& title, const juce::String& subtitle, int bars, int drops, float energy)
{
    VersionCardInfo card;
    card.title = title;
    card.subtitle = subtitle;
    card.barText = fillPlaceholders (TRANS ("NUM bars"), { { "NUM", juce::String (std::max (1, bars)) } });
    card.energyCurve.assign (VersionCardInfo::curveSamples, energy);
    card.isOriginal = drops == 0;

    if (drops > 0)
        card.barText << juce::String::fromUTF8 (" \xc2\xb7 ")
                     << fillPlaceholders (TRANS ("NUM drops"), { { "NUM", juce::String (drops) } });

    return card;
}

std::vector<VersionCardInfo> tourDemoCards (int bars)
{
    const auto version = [] (int number) {
        return fillPlaceholders (TRANS ("Version NUM"), { { "NUM", juce::String (number) } });
    };

    return { demoCard (TRANS ("Original"), TRANS ("demo material"), bars, 0, 0.55f),
             demoCard (version (2), TRANS ("demo rebuild - fewer breakdowns"), bars, 2, 0.42f),
             demoCard (version (3), TRANS ("demo rebuild - deep breakdown"), bars, 3, 0.66f) };
}

//======================================================================================================================
/** An empty song leaves empty views. All of its bars are in sight, as before the first song. */
static void showSong (QvxMainView& view, const Song& song)
{
    constexpr auto audibleRole = 0.25;
    auto& arrange = view.arrangeView;

    arrange.setVisibleRange ({});
    arrange.setSections (sectionRowsFromSummaries (song.analysis.sections.summaries));
    arrange.setTracks (materialTrackRows (song));
    arrange.getEnergyStrip().setRoleBits (roleActivityMasks (song.analysis.sections.features, audibleRole));
    arrange.getEnergyStrip().setVersionCurve (song.barEnergy);
    arrange.getEnergyStrip().setTemplateCurve (
        templateEnergyCurve (tarnik::builtInTemplates (tarnik::Vocabulary::Electronic).front(), song.bars));
}

void showDemoSong (QvxMainView& view)
{
    const auto song = demoSong();
    showSong (view, song);
    view.arrangeView.setFindings ({ demoMaterialNotice (song.bars) });
    view.arrangeView.selectFinding (0);
    view.arrangeView.setVersionCards (tourDemoCards (song.bars));
    view.arrangeView.setSongLoaded (true);
}

void hideDemoSong (QvxMainView& view)
{
    showSong (view, {});
    view.arrangeView.setFindings ({});
    view.arrangeView.setVersionCards ({});
    view.arrangeView.setSongLoaded (false);
}
