#pragma once

/// Corrects what Qt 6.4 reports to screen readers. Orca also counted the hidden rows of a list, such as those
/// that are kept for reuse, and announced single choices as check boxes.
void correctItemsForScreenReaders();
