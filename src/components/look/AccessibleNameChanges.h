#pragma once

/// Stops Qt from reporting the names of new items to screen readers. They would ask about each item: when a
/// chat opened, Orca was busy for seconds before it announced the focus. Only changed names are reported, and
/// items that appear or disappear.
void announceOnlyChangedNames();
