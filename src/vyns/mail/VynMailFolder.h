#pragma once

#include "Follower.h"
#include "RowModel.h"
#include "VynEmail.h"

/// What is known of one folder of an agent's mailbox, the newest message first.
class VynMailFolder : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the mailbox.")
    DERIVED(bool, loaded)
    /// There may be older messages.
    DERIVED(bool, more)

public:
    struct Row {
        QString mail;
        /// Who has written it, or to whom it went.
        QString person;
        QString subject;
        QString time;
        QString preview;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::mail>;
    ROWS(Rows, rows)

public:
    /// As requests name it: "inbox" or "sent".
    explicit VynMailFolder(const QString& name);

    /// In place of what was there, or below it. A message that is there already is left out: messages that
    /// have come meanwhile move the pages.
    void take(std::vector<VynEmail> page, bool older);
    void clear();

    const QString name;
    std::vector<VynEmail> mails;

private:
    void show();
    Row rowOf(const VynEmail& mail) const;

    /// At midnight today's messages have become yesterday's.
    Follower times{[this] { show(); }};
};
BOOST_DESCRIBE_STRUCT(VynMailFolder::Row, (), (mail, person, subject, time, preview))
