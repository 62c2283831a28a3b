#pragma once

/// Benchmarks of the whole program. It runs in separate processes with a window on the display, is signed in
/// to the sample account, and gets simulated mouse and keyboard events.
namespace Program {

void measure();

/// Whether `measure` has started this process, which then has to call `run`.
bool isOne();
int run(int count, char** arguments);

} // namespace Program
