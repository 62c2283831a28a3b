#include "ProfileLink.h"

#include "Hosts.h"
#include "Person.h"

#include <QRegularExpression>

std::optional<QUrl> publicProfileLink(const Person& person) {
    static const QRegularExpression rule(QRegularExpression::anchoredPattern("[A-Za-z0-9_.-]+"));
    const auto handle = person.username.value_or(QString()).trimmed();
    if (!rule.match(handle).hasMatch())
        return std::nullopt;
    const QUrl link("https://" + Hosts::current().web + "/@" + handle);
    return link.isValid() ? std::optional(link) : std::nullopt;
}
