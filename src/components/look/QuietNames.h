#pragma once

/// Qt tells screen readers of each name that something new gets, and they ask about it each time: with a chat
/// that opens, Orca was busy for seconds before it said where the keyboard is. From now on they hear only of
/// names that change, and of what comes and goes in a window. Call it once, before the first view.
void tellReadersOnlyOfChanges();
