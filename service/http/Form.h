#pragma once

#include "Request.h"

namespace service {

/// The file in a multipart form. Its bytes are those of the request, which has to outlive it.
struct FormFile {
    QString name;
    QString type;
    QByteArray bytes;
};

/// Returns the part named "file". Throws a `Refusal` if there is none.
FormFile fileIn(const Request& request);

} // namespace service
