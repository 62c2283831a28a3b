#pragma once

/// Options of `installInputFixes`.
struct InputFixes {
    /// Tests turn this off, because they click faster than people do.
    bool ignoresMisplacedClicks = true;
};

/// Installs the fixes for keyboard, mouse and screen readers that apply to the whole program. Call this once,
/// before the first view is created.
void installInputFixes(const InputFixes& fixes = {});
