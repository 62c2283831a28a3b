#pragma once

/// Makes shortcuts with Ctrl and a digit work on French, Czech and other keyboards that need Shift for
/// digits, as in browsers. Call this once, before the first view is created.
void matchDigitShortcutsWithoutShift();
