#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

class QUrl;

/// The kinds of things that a card in a message can open.
class MessageCardStyle : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Only contains an enum.")
public:
    enum Kind { Web, Music, Movie, Place, App, Post, Document };
    Q_ENUM(Kind)

    /// Only looks at the address.
    static Kind of(const QUrl& link);
};
