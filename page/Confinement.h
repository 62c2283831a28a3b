#pragma once

/// Goes on as a user without any rights where root has started this program: the engine would do without its
/// sandbox. False when that is impossible.
bool leaveRoot();

/// From now on this program and what it starts can use no files but those of the system: nothing of the
/// person's. Where the system can't do that, all stays as it is.
void confineToSystemFiles();
