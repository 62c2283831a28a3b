#pragma once

#include "Reply.h"

#include <map>

namespace service {

/// Answers with a page in the service's own look. The content is HTML.
void show(const Reply& reply, const QString& title, const QString& content, int status = 200);
/// A hidden field of a form.
QString hidden(const QString& name, const QString& value);
/// The fields of a submitted form, by their names.
std::map<QString, QString> formOf(const Request& request);

} // namespace service
