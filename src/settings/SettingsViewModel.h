#pragma once

#include "RowModel.h"

/// The pages of the settings, and which one is shown: the selected page or, during a search, the best match.
class SettingsViewModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    /// In the order of the list.
    enum Page {
        General,
        Appearance,
        Privacy,
        Permissions,
        Connectors,
        Credits,
        Vault,
        Reminders,
        Storage,
        Shortcuts,
        Chats
    };
    Q_ENUM(Page)

    struct Row {
        Page page;
        QString title;
        QString icon;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::page>;

    OBSERVED(QString, search)
    DERIVED(bool, searching)
    /// The `Page` that is shown, or -1 if the search finds none.
    DERIVED(int, shown)
    DERIVED(QString, title)
    /// Asks the user to sign in; empty if the page doesn't need an account.
    DERIVED(QString, invitation)
    ROWS(Rows, pages)

public:
    SettingsViewModel();

    /// Selects a page, and ends the search.
    Q_INVOKABLE void choose(int page);
    /// Like `choose`, but takes the name of a page, such as "reminders". Ignores unknown names.
    Q_INVOKABLE void open(const QString& name);

    /// Returns the pages that contain all words, starting with those that have the first word in a heading.
    static std::vector<Page> matching(const QString& text);

private:
    void update();

    Page selection = General;
};
BOOST_DESCRIBE_STRUCT(SettingsViewModel::Row, (), (page, title, icon))
