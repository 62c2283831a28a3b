#pragma once

// A sandbox for small programs that process untrusted content. Each of them first calls these functions, in
// this order.

/// Closes all files except for the standard streams and `kept`. Desktops pass some of their own connections
/// on to every program, for example one to the display server.
void closeInheritedDescriptors(int kept = 2);

/// Connects to the Wayland display that the environment names, and passes the connection on to Qt. Like all
/// files from outside of the sandbox, it has to be opened before `enterSandbox`.
bool connectToDisplay();

/// If root has started this program, continues as the user “nobody”, who then also owns the folder `own`. As
/// root, Qt WebEngine would run without its sandbox. Returns false if this fails.
bool dropRootPrivileges(const char* own = "");

/// The port of 127.0.0.1 at which the messenger's proxy can be reached in a sandbox.
constexpr int proxyPort = 3128;

/// Restricts this program and its child processes: they can only use files of the system and of the folder
/// `own`, and can reach neither other programs of the user nor the network. The program continues in a child
/// process; SIGTERM ends both. Returns false if the system doesn't support Landlock or seccomp. Don't run
/// untrusted code then.
/// If `messenger` is given, the sandbox has a proxy. The messenger gets the socket that listens at
/// `proxyPort` through this Unix socket, and accepts the connections itself. If the system forbids network
/// namespaces, the messenger gets nothing, and the sandbox has no proxy.
bool enterSandbox(const char* own = "", int messenger = -1);
