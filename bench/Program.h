#pragma once

/// The figures of the whole program. It runs in processes of its own, in a window on the display, signed in
/// to the sample account; a person's hands are played.
namespace Program {

void measure();

/// Whether this process is the program.
bool isOne();
int run(int count, char** arguments);

} // namespace Program
