#include "RecentChoices.h"

#include "KeyValueStore.h"

namespace {

QString keyOf(const QString& account) {
    return "chat.emoji." + account;
}

} // namespace

QStringList RecentChoices::load(const QString& account) {
    return account.isEmpty()
               ? QStringList()
               : KeyValueStore::standard().value<QStringList>(keyOf(account)).value_or(QStringList());
}

void RecentChoices::record(const QString& choice, const QString& account) {
    constexpr qsizetype maximum = 8;
    if (account.isEmpty() || choice.isEmpty())
        return;
    auto choices = load(account);
    choices.removeAll(choice);
    choices.prepend(choice);
    KeyValueStore::standard().setValue(keyOf(account), choices.mid(0, maximum));
}
