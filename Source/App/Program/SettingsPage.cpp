#include "Program/SettingsPage.h"

#include "Frame/QvxMainView.h"

SettingsPage::SettingsPage (Services& servicesToUse,
                            QvxMainView& viewToUse,
                            AudioOutput& outputToUse,
                            LoopcloudImport& loopcloudToUse)
    : services (servicesToUse),
      view (viewToUse),
      output (outputToUse),
      loopcloud (loopcloudToUse)
{
}

void SettingsPage::fillSettingsPage() { view.settingsPanel.setPages ({}, {}); }
