#include "ChatShareSheetModel.h"

#include "DraftShares.h"

#include <QFileInfo>

void ChatShareSheetModel::begin() {
    summary.setBinding([this] {
        const auto package = shares->find(share);
        QStringList items;
        if (package) {
            items += package->text.simplified();
            for (const auto& file : package->files)
                items += QFileInfo(file).fileName();
        }
        items.removeAll(QString());
        return items.join(QStringLiteral(" · "));
    });
}

void ChatShareSheetModel::add() {
    if (!targets.value().isEmpty())
        adding.begin([this] { return addToDraft(); });
}

Task<> ChatShareSheetModel::addToDraft() {
    if (const auto package = shares->find(share))
        co_await store->session.get<DraftShares>().add(*package, targets.value().constFirst());
    Q_EMIT added();
}

#include "moc_ChatShareSheetModel.cpp"
