#pragma once

// A sandbox for small programs that process untrusted content. Each of them first calls these functions, in
// this order.

/// Closes all files except for the standard streams. Desktops pass some of their own connections on to every
/// program, for example one to the display server.
void closeInheritedDescriptors();

/// Connects to the Wayland display that the environment names, and passes the connection on to Qt. Like all
/// files from outside of the sandbox, it has to be opened before `enterSandbox`.
bool connectToDisplay();

/// If root has started this program, continues as the user “nobody”, who then also owns the folder `own`. As
/// root, Qt WebEngine would run without its sandbox. Returns false if this fails.
bool dropRootPrivileges(const char* own = "");

enum class Network { web, none };

/// Restricts this program and its child processes: they can only use files of the system and of the folder
/// `own`, can't reach other programs of the user, and can only connect to the network, if at all. The program
/// continues in a child process; SIGTERM ends both. Returns false if the system doesn't support Landlock or
/// seccomp. Don't run untrusted code then.
bool enterSandbox(Network network, const char* own = "");
