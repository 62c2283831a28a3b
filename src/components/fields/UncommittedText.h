#pragma once

/// Finishes typing before a click has an effect, because the focus stays in the text field when a button is
/// clicked. Commits what an input method is composing, and calls the field's `commitText` if it has such a
/// function.
void commitTextBeforeClicks();
