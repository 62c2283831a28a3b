#pragma once

#include "Request.h"

namespace service {

/// The file in a multipart form. Its bytes are those of the request, which has to outlive it.
struct FormFile {
    QString name;
    QString type;
    QByteArray bytes;
};

/// The part named "file". Refuses a body without one.
FormFile fileIn(const Request& request);

} // namespace service
