#pragma once

#include <QStringList>

/// Replaces the desktop's programs for addresses, texts, PDFs and folders. The replacement only records what
/// it should open.
class TestPrograms {
public:
    /// Call this before anything looks for the desktop's programs.
    static void install();
    /// The addresses and paths that were opened since the last call of `forget`.
    static QStringList opened();
    static void forget();
};
