#include "SelectionGuard.h"

#include <QClipboard>
#include <QGuiApplication>

SelectionGuard::SelectionGuard() {
    auto* const clipboard = QGuiApplication::clipboard();
    connect(clipboard, &QClipboard::selectionChanged, this, [clipboard] {
        if (clipboard->ownsSelection())
            clipboard->clear(QClipboard::Selection);
    });
}

#include "moc_SelectionGuard.cpp"
