#pragma once

#include "ChatPart.h"
#include "Http.h"

struct MessagePart;

/// The files of a chat's messages on this computer.
class MediaCache : public ChatPart {
    Q_OBJECT
public:
    using ChatPart::ChatPart;

    /// Where the attachment can be read from; none when it can't be had any more.
    std::optional<QUrl> source(const MessagePart& part) const;
    /// A file with its content, under the name that it is saved by. It is fetched when it isn't there yet.
    Task<QString> localFile(MessagePart part);

private:
    QString place(const MessagePart& part) const;

    HttpSession http;
};

/// The name that an attachment is offered under when it is saved.
QString saveName(const MessagePart& part);
