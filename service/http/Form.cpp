#include "Form.h"

#include <QRegularExpression>
#include <QTemporaryFile>

namespace service {

namespace {

/// Maps the file of an upload into memory instead of copying it, because it may be large.
QByteArray bodyOf(const Request& request) {
    if (!request.file)
        return request.body;
    request.file->flush();
    const auto size = request.file->size();
    return QByteArray::fromRawData(reinterpret_cast<const char*>(request.file->map(0, size)), size);
}

} // namespace

FormFile fileIn(const Request& request) {
    const auto body = bodyOf(request);
    static const QRegularExpression boundaryForm("^multipart/form-data; *boundary=\"?([^\";]+)\"?$");
    const auto boundary = boundaryForm.match(request.header("content-type")).captured(1).toUtf8();
    const auto headEnd = body.indexOf("\r\n\r\n");
    const auto end = body.lastIndexOf("\r\n--" + boundary + "--");
    if (boundary.isEmpty() || !body.startsWith("--" + boundary + "\r\n") || headEnd < 0 || end < headEnd + 4)
        throw Refusal{400, "The body is no form with a file."};
    const auto head = QString::fromUtf8(body.left(headEnd + 2));
    static const QRegularExpression nameForm(
        "\r\nContent-Disposition: form-data; name=\"file\"; filename=\"([^\"]+)\"\r\n");
    static const QRegularExpression typeForm("\r\nContent-Type: ([^\r]+)\r\n");
    const auto name = nameForm.match(head);
    const auto type = typeForm.match(head);
    if (!name.hasMatch() || !type.hasMatch())
        throw Refusal{400, "The form has no part named file with a name and a type."};
    return {name.captured(1), type.captured(1),
            QByteArray::fromRawData(body.constData() + headEnd + 4, end - headEnd - 4)};
}

} // namespace service
