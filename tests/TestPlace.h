#pragma once

/// Each test program runs at the same place and time, wherever and whenever it is started: in UTC, with plain
/// formats, and from noon of 1 June 2026 on, when a `ManualClock` begins, too. Starts the program anew where
/// the computer has it otherwise.
void beginAtTestPlace(char** arguments);
