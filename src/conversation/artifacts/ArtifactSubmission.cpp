#include "ArtifactSubmission.h"

#include "Json.h"

#include <QJsonDocument>

std::optional<ArtifactSubmission> ArtifactSubmission::from(const QJsonObject& message) {
    const auto id = message["id"].toString();
    const auto name = message["action"].toString();
    const auto data = message["data"];
    if (message["channel"] != "vyn-artifact-v1" || message["kind"] != "action" || id.isEmpty() ||
        name.trimmed().isEmpty() || data.isUndefined())
        return std::nullopt;
    return ArtifactSubmission{.requestID = QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper(),
                              .id = id,
                              .name = name,
                              .data = data};
}

QString ArtifactSubmission::details() const {
    if (data.isObject())
        return QString::fromUtf8(QJsonDocument(data.toObject()).toJson().trimmed());
    if (data.isArray())
        return QString::fromUtf8(QJsonDocument(data.toArray()).toJson().trimmed());
    return QString::fromUtf8(compactJson(data));
}
