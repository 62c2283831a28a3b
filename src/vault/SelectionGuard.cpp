#include "SelectionGuard.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QMimeData>

namespace {

/// Marks copied text as secret for clipboard histories, not only for that of KDE.
const auto secrecy = QStringLiteral("x-kde-passwordManagerHint");

} // namespace

SelectionGuard::SelectionGuard() {
    auto* const clipboard = QGuiApplication::clipboard();
    connect(clipboard, &QClipboard::selectionChanged, this, [clipboard] {
        if (clipboard->ownsSelection())
            clipboard->clear(QClipboard::Selection);
    });
    connect(clipboard, &QClipboard::dataChanged, this, [clipboard] {
        const auto* const copied = clipboard->mimeData();
        if (!clipboard->ownsClipboard() || !copied || !copied->hasText() || copied->hasFormat(secrecy))
            return;
        auto* const secret = new QMimeData;
        secret->setText(copied->text());
        secret->setData(secrecy, "secret");
        clipboard->setMimeData(secret);
    });
}

#include "moc_SelectionGuard.cpp"
