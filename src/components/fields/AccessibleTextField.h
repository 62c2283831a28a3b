#pragma once

/// Lets Orca read the content of text fields. It reads text in ranges with the same attributes, which Qt
/// reports as empty.
void exposeFieldTextToScreenReaders();
