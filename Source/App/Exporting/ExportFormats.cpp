#include "Exporting/ExportFormats.h"

std::vector<ExportFormatEntry> exportFormatList()
{
    return { { ExportId::fullMix, "Rendered audio, the whole mix as one WAV" },
             { ExportId::trackZip, "Rendered audio, one WAV per track in a zip" },
             { ExportId::dawproject, "DAW project (Bitwig, Cubase, Studio One), stems in place", true },
             { ExportId::reaper, "REAPER project, stems in place" },
             { ExportId::abletonLive, "Ableton Live Set, stems in place" },
             { ExportId::logic, "Logic Pro project, stems copied" },
             { ExportId::planText, "Arrangement plan as text", true },
             { ExportId::planTable, "Arrangement plan as comma-separated values" } };
}
