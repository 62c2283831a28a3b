#pragma once

#include "Session.h"
#include "WindowFile.h"

struct Attachment;

/// A file that can be dropped on the other chats of an account, or on their rows in the inbox.
class FileForChats : public WindowFile {
    Q_OBJECT
public:
    bool isAccepted(QObject* place) const override;
    void receive(QObject* place) override;

protected:
    /// Creates a copy for the chat's draft. This may take longer than the object exists.
    using Copy = std::function<Task<Attachment>()>;

    /// `origin` is the id of the chat that already contains the file, and doesn't accept it again.
    explicit FileForChats(Session session, QString origin = {});
    virtual Copy copy() const = 0;

    const Session session;

private:
    bool isOther(const Session& owner, const QString& chat) const;

    const QString origin;
};
