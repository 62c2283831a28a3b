#pragma once

#include <QStringList>

/// What an account has put into its messages last, the latest first: emoji as they are, stickers by their
/// ids.
namespace RecentChoices {

QStringList load(const QString& account);
void record(const QString& choice, const QString& account);

} // namespace RecentChoices
