#pragma once

#include "ChatStorage.h"
#include "ChatStore.h"
#include "ViewModel.h"

#include <QVariant>

/// What the account's chats take on this computer, in words, and the question before some of it is cleared.
class StorageSettingsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(ChatStore*, store)
    DERIVED(bool, measured)
    DERIVED(bool, clearing)
    DERIVED(QString, error)
    DERIVED(QString, heading)
    DERIVED(bool, hasCache)
    /// Each with its title, size as text, share of the whole, kind (-1 for what can't be cleared) and detail.
    DERIVED(QVariantList, parts)
    /// All but the first, which shares its row with the bar.
    DERIVED(QVariantList, lowerParts)
    /// Each chat with its name, size, whether it has a cache, and the kinds in it.
    DERIVED(QVariantList, rooms)

    /// About the clear that was chosen last.
    DERIVED(QString, question)
    DERIVED(QString, explanation)

public:
    Q_INVOKABLE void refresh();
    /// -1 stands for all chats, and for all kinds.
    Q_INVOKABLE void choose(int room, int kind);
    /// What was chosen.
    Q_INVOKABLE void clear();

protected:
    void begin() override;

private:
    DownloadScope chosen;
};
