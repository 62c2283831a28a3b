#pragma once

#include "DeferredObserver.h"
#include "RowModel.h"
#include "VynEmail.h"

/// The loaded messages of a folder in an agent's mailbox, newest first.
class VynMailFolder : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the mailbox.")
    DERIVED(bool, loaded)
    /// Whether there may be older messages.
    DERIVED(bool, more)

public:
    struct Row {
        QString mail;
        /// The sender, or the recipients of a sent message.
        QString person;
        QString subject;
        QString time;
        QString preview;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::mail>;
    ROWS(Rows, rows)

public:
    /// `name` is sent in requests: "inbox" or "sent".
    explicit VynMailFolder(const QString& name);

    /// Replaces the messages, or appends older ones. Skips known messages, because an older page also
    /// contains those that are as old as the last known one.
    void addPage(std::vector<VynEmail> page, bool older);
    void clear();
    /// Returns whether all of these messages are known.
    bool contains(const std::vector<VynEmail>& page) const;

    const QString name;
    std::vector<VynEmail> mails;

private:
    void show();
    Row rowOf(const VynEmail& mail) const;

    /// Updates the times at midnight, because only today's messages show the time instead of the date.
    DeferredObserver times{[this] { show(); }};
};
BOOST_DESCRIBE_STRUCT(VynMailFolder::Row, (), (mail, person, subject, time, preview))
