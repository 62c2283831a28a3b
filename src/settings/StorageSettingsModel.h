#pragma once

#include "ChatStorage.h"
#include "ChatStore.h"
#include "RowModel.h"
#include "ViewModel.h"

#include <QVariant>

/// The texts for the storage settings, and for the question before files are cleared.
class StorageSettingsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Kind {
        int kind;
        QString title;
        bool operator==(const Kind&) const = default;
        BOOST_DESCRIBE_CLASS(Kind, (), (kind, title), (), ())
    };
    struct ChatUsage {
        QString name;
        QString size;
        bool hasCache;
        /// The kinds of cached files that can be cleared.
        std::vector<Kind> kinds;
        bool operator==(const ChatUsage&) const = default;
        BOOST_DESCRIBE_CLASS(ChatUsage, (), (name, size, hasCache, kinds), (), ())
    };
    struct Row {
        QString id;
        ChatUsage chat;
        bool operator==(const Row&) const = default;
        BOOST_DESCRIBE_CLASS(Row, (), (id, chat), (), ())
    };
    using Rows = RowModel<Row, &Row::id>;

    /// Set once.
    OBSERVED(ChatStore*, store)
    DERIVED(bool, measured)
    DERIVED(bool, clearing)
    DERIVED(QString, error)
    DERIVED(QString, heading)
    DERIVED(bool, hasCache)
    /// Each with its title, size as text, share of the whole, kind (-1 for what can't be cleared) and detail.
    DERIVED(QVariantList, parts)
    /// In the order of the report.
    ROWS(Rows, chats)

    /// The question for what was selected last with `choose`.
    DERIVED(QString, question)
    DERIVED(QString, explanation)

public:
    Q_INVOKABLE void refresh();
    /// Selects what to clear. -1 means all chats, or all kinds.
    Q_INVOKABLE void choose(int index, int kind);
    /// Clears what was selected with `choose`.
    Q_INVOKABLE void clear();

protected:
    void begin() override;

private:
    DownloadScope chosen;
};
