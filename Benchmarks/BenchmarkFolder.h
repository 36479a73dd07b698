#pragma once

#include <string>

/** The folder named on the command line (`./bench load FOLDER`), empty when none was given. */
std::string benchmarkFolder();
