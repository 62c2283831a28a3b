#include "APIRequest.h"

#include "Json.h"
#include "MultipartUpload.h"
#include "NetworkError.h"
#include "ServiceText.h"

#include <QFileInfo>
#include <QUuid>
#include <algorithm>

namespace {

/// The parts of a multipart body before and after the file.
struct Frame {
    QByteArray header;
    QByteArray footer;
};

Frame multipartFrame(APIRequest& request, QString filename, const QString& mime) {
    const auto boundary = QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
    if (request.headers)
        (*request.headers)["Content-Type"] = "multipart/form-data; boundary=" + boundary;
    for (const QChar unsafe : u"\"\r\n")
        filename.replace(unsafe, '_');
    const auto header = "--" + boundary + "\r\nContent-Disposition: form-data; name=\"file\"; filename=\"" +
                        filename + "\"\r\nContent-Type: " + mime + "\r\n\r\n";
    const auto footer = "\r\n--" + boundary + "--\r\n";
    return {header.toUtf8(), footer.toUtf8()};
}

} // namespace

APIRequest::APIRequest(const QString& path, HTTPMethod method, std::optional<Parameters> queryParameters)
    : Endpoint{.path = path, .method = method, .queryParameters = std::move(queryParameters)} {}

APIRequest APIRequest::json(const QJsonObject& object) const {
    auto request = *this;
    request.body = compactJson(object);
    return request;
}

APIRequest APIRequest::multipart(const QString& name, const QString& mime, const QByteArray& data) const {
    auto request = *this;
    const auto frame = multipartFrame(request, name, mime);
    request.body = frame.header + data + frame.footer;
    return request;
}

APIRequest APIRequest::uploading(const QString& file, const std::optional<QString>& mime,
                                 std::function<void(qint64, qint64)> progress) const {
    const auto type = mime.value_or("application/octet-stream");
    if (std::ranges::any_of(type, [](QChar letter) { return letter.category() == QChar::Other_Control; }))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    auto request = *this;
    const auto frame = multipartFrame(request, QFileInfo(file).fileName(), type);
    request.uploadFile =
        std::make_shared<MultipartUpload>(file, frame.header, frame.footer, std::move(progress));
    return request;
}
