#pragma once

#include "Task.h"

#include <QImage>

/// The white around a code, in modules. Less is against the standard.
inline constexpr int qrCodeMargin = 4;

/// The QR code of a text: one pixel for each of its modules, without the white margin around it. Null when
/// the text is too long for one.
QImage qrCode(const QString& text);

/// Asks where the QR code of a text shall be kept, and writes it there as a picture, large enough to be
/// printed. Nothing happens when the person cancels.
Task<> saveQRCode(QString text, QString proposedName);
