#pragma once

#include "Editors/SettingsPages.h"

/** Three pages with rows of every kind. */
std::vector<QvxSettingsPageSpec> exampleSettings();
