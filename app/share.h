#pragma once

/// Other programs start this one with `--share` and what the person wants to share. It puts that into a
/// package, asks the running program to take it, and ends.
int shareToChats(int count, char** arguments);
