#pragma once

#include "ChatMessage.h"

#include <QFile>

/// Returns the JSON of a message. There is a sample for each kind of content.
inline QJsonObject sampleJson(const QString& name) {
    QFile file(QStringLiteral(SAMPLES "/%1.json").arg(name));
    return file.open(QIODevice::ReadOnly) ? parseJson(file.readAll()).toObject() : QJsonObject();
}

inline ChatMessage sample(const QString& name) {
    return fromJson<ChatMessage>(sampleJson(name), Keys::snakeCase);
}

template <class T>
T fromText(const QByteArray& json, Keys keys = Keys::snakeCase) {
    return decodeJson<T>(json, keys);
}
