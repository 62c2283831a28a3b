#pragma once

/// Qt tells screen readers that no attribute of a field's text reaches further than no letter at all. Orca
/// reads text by such stretches, and so says nothing of what a field holds. Call it once, before the first
/// view.
void tellReadersWhatFieldsHold();
