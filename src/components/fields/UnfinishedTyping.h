#pragma once

/// A click on a button leaves the keyboard in its field. What that still holds back, such as the letters of
/// an input method, is told before the click does anything: a field of our own has `finishTyping` for it.
/// Call it once, before the first view.
void finishTypingBeforeClicks();
