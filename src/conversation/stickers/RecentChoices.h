#pragma once

#include <QStringList>

/// What an account has recently inserted into its messages, the latest first: emoji, and the ids of stickers.
namespace RecentChoices {

QStringList load(const QString& account);
void record(const QString& choice, const QString& account);

} // namespace RecentChoices
