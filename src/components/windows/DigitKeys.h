#pragma once

/// On French, Czech and some other keyboards digits stand on Shift. Shortcuts with Ctrl and a digit work
/// there without it, as in browsers. Call it once, before the first view.
void findDigitsWithoutShift();
