#pragma once

/// Makes shortcuts with Ctrl and a digit work on French, Czech and other keyboards that need Shift for
/// digits, as in browsers.
void matchDigitShortcutsWithoutShift();
