#pragma once

/// Entry point for `vyn-os --share`, which other programs run to share something. Puts the shared items into
/// a package, asks the running program to open it, and exits.
int shareToChats(int count, char** arguments);
