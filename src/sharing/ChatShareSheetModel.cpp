#include "ChatShareSheetModel.h"

#include "DraftShares.h"

#include <QFileInfo>

ChatShareSheetModel::ChatShareSheetModel() {
    summary.setBinding([this] {
        const auto package = shares.value() ? shares->find(share) : std::nullopt;
        QStringList items;
        if (package) {
            items += package->text;
            for (const auto& file : package->files)
                items += QFileInfo(file).fileName();
        }
        items.removeAll(QString());
        return items.join(QStringLiteral(" · "));
    });
}

void ChatShareSheetModel::add() {
    if (adding || targets.value().isEmpty())
        return;
    adding = true;
    issue = QString();
    scope.start(addToDraft());
}

Task<> ChatShareSheetModel::addToDraft() {
    try {
        if (const auto package = shares->find(share))
            co_await store->session.get<DraftShares>().add(*package, targets.value().constFirst());
        Q_EMIT added();
    } catch (const std::exception& failure) {
        issue = describe(failure);
    }
    adding = false;
}

#include "moc_ChatShareSheetModel.cpp"
