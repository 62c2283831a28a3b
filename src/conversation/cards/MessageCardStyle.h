#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

class QUrl;

/// What a card in a message leads to.
class MessageCardStyle : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It only names the kinds.")
public:
    enum Kind { Web, Music, Movie, Place, App, Post, Document };
    Q_ENUM(Kind)

    /// Told by the address alone.
    static Kind of(const QUrl& link);
};
