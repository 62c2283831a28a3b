#pragma once

#include "Session.h"
#include "WindowFile.h"

struct Attachment;

/// A file of an account that can be dropped on the account's chats: on a chat itself, and on its row among
/// the others.
class FileForChats : public WindowFile {
    Q_OBJECT
public:
    bool isAccepted(QObject* place) const override;
    void receive(QObject* place) override;

protected:
    /// For the chat's draft. It may outlive this object.
    using Copy = std::function<Task<Attachment>()>;

    /// The chat that has it already doesn't take it.
    explicit FileForChats(Session session, QString origin = {});
    virtual Copy copy() const = 0;

    const Session session;

private:
    bool isOther(const Session& owner, const QString& chat) const;

    const QString origin;
};
