#pragma once

#include "Task.h"

#include <QImage>

/// The white margin around a QR code, in modules. The standard requires at least this.
inline constexpr int qrCodeMargin = 4;

/// Returns the QR code of a text, with one pixel for each module and without the white margin. Null if the
/// text is too long.
QImage qrCode(const QString& text);

/// Asks for a file name, and saves the QR code of a text as a picture that is large enough to be printed.
/// Does nothing if the person cancels.
Task<> saveQRCode(QString text, QString proposedName);
