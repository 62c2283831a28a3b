#pragma once

#include <QImage>

/// The QR code of a text: one pixel for each of its modules, without the white margin around it. Null when
/// the text is too long for one.
QImage qrCode(const QString& text);
