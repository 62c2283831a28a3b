#include "Routes.h"

#include "Connection.h"

namespace service {

namespace {

bool isName(const QByteArray& segment) {
    return segment.startsWith('{');
}

bool matches(const QList<QByteArray>& pattern, const QList<QByteArray>& path) {
    return std::ranges::equal(pattern, path, [](const auto& expected, const auto& segment) {
        return isName(expected) ? !segment.isEmpty() : expected == segment;
    });
}

/// Literal segments match more closely than names. The first difference from the left decides.
bool isCloser(const QList<QByteArray>& pattern, const QList<QByteArray>& other) {
    return std::ranges::lexicographical_compare(pattern, other, {}, isName, isName);
}

} // namespace

void Routes::add(Route route) {
    auto* const existing = find(route.method, route.path);
    if (!existing) {
        routes.push_back(std::move(route));
        return;
    }
    existing->kind = route.kind;
    existing->handler = std::move(route.handler);
    existing->greeting = std::move(route.greeting);
}

Route* Routes::find(const QByteArray& method, const QByteArray& path) {
    const auto found = std::ranges::find_if(
        routes, [&](const auto& route) { return route.method == method && route.path == path; });
    return found == routes.end() ? nullptr : &*found;
}

Route& Routes::named(const QByteArray& method, const QByteArray& path) {
    if (auto* const route = find(method, path))
        return *route;
    qFatal("The service has no route %s %s", method.data(), path.data());
}

Route& Routes::match(Request& request) {
    const auto path = request.path.split('/');
    const auto method = request.method == "HEAD" ? QByteArray("GET") : request.method;
    Route* closest = nullptr;
    QList<QByteArray> closestPattern;
    bool known = false;
    for (auto& route : routes) {
        const auto pattern = route.path.split('/');
        if (!matches(pattern, path))
            continue;
        known = true;
        if (route.method != method || (closest && !isCloser(pattern, closestPattern)))
            continue;
        closest = &route;
        closestPattern = pattern;
    }
    if (!known && method == "GET" && !request.path.startsWith("/api/"))
        if (auto* const page = find(method, anyPage))
            return *page;
    if (!closest) {
        qWarning("The service has no route %s %s", request.method.data(), request.path.data());
        throw known ? Refusal{405, "Method Not Allowed"} : Refusal{404, "Not Found"};
    }
    for (qsizetype i = 0; i < path.size(); ++i)
        if (isName(closestPattern[i]))
            request.segments[QString::fromUtf8(closestPattern[i].sliced(1).chopped(1))] =
                QString::fromUtf8(QByteArray::fromPercentEncoding(path[i]));
    return *closest;
}

void Routes::record(Route& route, const Request& request) const {
    if (recording)
        route.requests.push_back(request);
}

std::optional<Fault> Routes::nextFault(Route& route) {
    const auto fault = route.fault;
    if (fault && fault->times != Fault::always && --route.fault->times == 0)
        route.fault.reset();
    return fault;
}

} // namespace service
