#pragma once

#include "Failure.h"

#include <QJsonArray>
#include <QJsonObject>
#include <QJsonValue>
#include <boost/describe.hpp>

/// How the keys of a document relate to the fields of a record.
enum class Keys {
    asNamed,
    /// The service's way: snake_case keys; keys without underscores match a field's own name.
    snakeCase
};

/// A document that is no JSON, lacks a required key or holds a value of another type there.
class JsonFailure final : public Failure {
public:
    explicit JsonFailure(QString path, QString problem)
        : path(std::move(path))
        , problem(std::move(problem)) {}
    QString description() const override;
    int code() const override { return 4864; }

    QString path;
    QString problem;
};

/// Reads and writes a type that is more than its fields. Specialise it for such a type:
///     static T read(const QJsonValue& value, Keys keys);
///     static QJsonValue write(const T& value, Keys keys);
template <class T>
struct JsonCodec;
