#include "Request.h"

#include <QJsonDocument>

namespace service {

namespace {

template <class Map>
typename Map::mapped_type valueIn(const Map& map, const typename Map::key_type& name) {
    const auto found = map.find(name);
    return found == map.end() ? typename Map::mapped_type() : found->second;
}

} // namespace

QString Request::segment(const QString& name) const {
    return valueIn(segments, name);
}

QString Request::parameter(const QString& name) const {
    return valueIn(query, name);
}

QByteArray Request::header(const QByteArray& name) const {
    return valueIn(headers, name);
}

QJsonObject Request::json() const {
    if (body.size() > maximumText)
        throw Refusal{413, "The text is too long."};
    const auto document = QJsonDocument::fromJson(body);
    if (!document.isObject())
        throw Refusal{400, "The body is no JSON object."};
    return document.object();
}

} // namespace service
