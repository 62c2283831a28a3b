#pragma once

/// For small programs that run what strangers have made. In this order: take hold of what is needed from
/// outside, give up the rights of root, then `confine`.

/// Connects to the Wayland display that the environment names, for Qt to find.
bool connectDisplay();

/// Goes on as a user without any rights where root has started this program: the engine would do without its
/// sandbox. False when that is impossible.
bool leaveRoot();

enum class Network { web, none };

/// From now on this program and what it starts can use no files but those of the system, reach no other
/// program of the person, and open no connections but those to the network, if any. False where the system
/// can't do that: nothing of strangers may run then.
bool confine(Network network);
