#pragma once

/// The second click of a double click counts only where the first one went, and only while that still says
/// the same: never on what has just come under the mouse. Call it once, before the first view.
void keepDoubleClicksTogether();
