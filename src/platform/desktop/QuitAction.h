#pragma once

/// Lets the desktop end the program: "Quit" in GNOME's dock would only close its windows, and the program
/// would run on. Call it once, before the first window.
void offerToQuit();
