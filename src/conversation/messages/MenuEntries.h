#pragma once

#include "MessageFeature.h"

/// Provides the entries of a menu to its view.
class MenuEntries : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("This class is abstract.")

public:
    /// Returns the current entries, from top to bottom.
    Q_INVOKABLE QVariantList open();
    /// Runs an entry of the last result of `open`.
    Q_INVOKABLE void choose(int index);

Q_SIGNALS:
    /// Emitted to open a page: see `MessagePages.open`.
    void pageWanted(const QString& page, const QVariantMap& values);

protected:
    virtual std::vector<MenuEntry> now() const = 0;

private:
    std::vector<MenuEntry> entries;
};
