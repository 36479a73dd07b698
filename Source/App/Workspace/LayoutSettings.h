#pragma once

class Workspace;

/** Gives the arrangement view the widths, the order and the folded strips that it had last time, and stores them from now
    on. */
void wireLayoutSettings (Workspace& workspace);
