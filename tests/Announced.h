#pragma once

#include <QStringList>

/// What screen readers are told wherever the keyboard is, as long as this lives.
class Announced {
public:
    Announced();
    ~Announced();

    static QStringList words;
};
