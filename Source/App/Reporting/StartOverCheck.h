#pragma once

#include "Reporting/CheckFrame.h"

/** The second half of the check on deleting cards: a new shelf in place of a rolled one, a full shelf, and the last card. */
void checkStartOver (Workspace& workspace, Sammler& log, CheckRows& rows);
