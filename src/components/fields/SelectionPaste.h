#pragma once

/// Pastes the selected text of other programs when a middle click activates a window. Wayland desktops only
/// pass the selection to the active window, and only a moment after it has become active, so the click is
/// delayed until then.
void delayPasteUntilFocused();
