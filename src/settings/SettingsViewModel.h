#pragma once

#include "RowModel.h"

/// Which page of the settings is shown: the one that was chosen or, while something is searched, the one that
/// fits best.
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
    /// One of the pages; -1 while the search finds none.
    DERIVED(int, shown)
    DERIVED(QString, title)
    /// Asks to sign in, where the page is for signed-in people alone.
    DERIVED(QString, invitation)
    ROWS(Rows, pages)

public:
    SettingsViewModel();

    /// Ends a search.
    Q_INVOKABLE void choose(int page);
    /// The same for a page by its name, such as "reminders". Nothing happens when there is none.
    Q_INVOKABLE void open(const QString& name);

    /// The pages that tell of every word, those first that have the first word in a heading.
    static std::vector<Page> matching(const QString& text);

private:
    void update();

    Page selection = General;
    QPropertyNotifier searchChange;
};
BOOST_DESCRIBE_STRUCT(SettingsViewModel::Row, (), (page, title, icon))
