#pragma once

#include "Request.h"

namespace service {

/// The file in a multipart form.
struct FormFile {
    QString name;
    QByteArray type;
    QByteArray bytes;
};

/// The part named "file". Refuses a body without one.
FormFile fileIn(const Request& request);

} // namespace service
