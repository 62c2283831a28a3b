#pragma once

#include <QStringList>

/// The programs of the tests' desktop: they open addresses, texts, PDFs and folders, and only note what they
/// are given.
class TestPrograms {
public:
    /// To be called before anything asks for the desktop's programs.
    static void install();
    /// Addresses and paths since the last call of `forget`.
    static QStringList opened();
    static void forget();
};
