#pragma once

#include "MessageFeature.h"

/// The entries of one menu, for the view that shows them.
class MenuEntries : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Each menu has its own.")

public:
    /// From top to bottom, as they are now.
    Q_INVOKABLE QVariantList open();
    /// One of those that `open` gave.
    Q_INVOKABLE void choose(int index);

Q_SIGNALS:
    /// See `MessagePages.open`.
    void pageWanted(const QString& page, const QVariantMap& values);

protected:
    virtual std::vector<MenuEntry> now() const = 0;

private:
    std::vector<MenuEntry> entries;
};
