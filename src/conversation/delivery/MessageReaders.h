#pragma once

#include "AsyncAction.h"
#include "ChatStore.h"
#include "DeferredObserver.h"
#include "Delivery.h"
#include "ProfileSubject.h"
#include "RowModel.h"
#include "ViewModel.h"

struct ChatMessage;

/// Whether the account can see who has read the message.
bool offersReaderList(const ChatMessage& message, const Chat& chat, const QString& account);

/// The people who have read one of the user's messages in a group, and when.
class MessageReaders : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString id;
        QString name;
        QString url;
        bool agent = false;
        QString time;
        ProfileSubject subject;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::id>;

    OBSERVED(Conversation*, conversation)
    OBSERVED(QString, messageId)
    ROWS(Rows, rows)
    /// When the message was sent, or empty if unknown.
    DERIVED(QString, sent)
    /// The readers are known, even if there are none.
    DERIVED(bool, known)
    ASYNC_ACTION(loading)

    Q_INVOKABLE void load();

protected:
    void begin() override;

private:
    std::optional<Delivery> delivery() const;
    void show();

    ObservedValue<std::optional<Delivery>> loaded;
    DeferredObserver follower{[this] { show(); }};
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(MessageReaders::Row, (), (id, name, url, agent, time, subject))
