#pragma once

#include "PictureFormat.h"

#include <QImage>
#include <memory>

class QIODevice;

/// Decodes a picture from an untrusted source. Use this only in a process that has called `enterSandbox`.
class PictureDecoder {
public:
    explicit PictureDecoder(std::unique_ptr<QIODevice> device);
    explicit PictureDecoder(const QByteArray& content);
    ~PictureDecoder();

    std::optional<PictureFormat> format() const { return kind; }
    QSize size() const;
    int count() const;
    QByteArray content() const;
    QImage read(const QSize& room = {}, Qt::AspectRatioMode mode = Qt::KeepAspectRatio) const;

private:
    std::unique_ptr<QIODevice> device;
    std::optional<PictureFormat> kind;
};
