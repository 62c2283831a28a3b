#pragma once

// For small programs that run what strangers have made. Each begins with these, in this order.

/// Closes all but the standard streams. Desktops hand connections of their own down to every program, with
/// the screen at the other end, for one.
void closeInherited();

/// Connects to the Wayland display that the environment names, for Qt to find. Like any file that is needed
/// from outside, it has to be opened now.
bool connectDisplay();

/// Goes on as a user without any rights where root has started this program: the engine would do without its
/// sandbox. The folder `own` goes with it. False when that is impossible.
bool leaveRoot(const char* own = "");

enum class Network { web, none };

/// From now on this program and what it starts can use no files but those of the system and of the folder
/// `own`, reach no other program of the person, and open no connections but those to the network, if any. It
/// goes on in a child; SIGTERM ends both. False where the system can do only some of that: nothing of
/// strangers may run then.
bool confine(Network network, const char* own = "");
