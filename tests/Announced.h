#pragma once

#include <QStringList>

/// What screen readers are told, as long as this lives.
class Announced {
public:
    Announced();
    ~Announced();

    /// Wherever the keyboard is.
    static QStringList words;
    /// What the keyboard has come to, by its name.
    static QStringList reached;
};
