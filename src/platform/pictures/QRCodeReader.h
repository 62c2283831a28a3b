#pragma once

#include "Task.h"

#include <QImage>
#include <QStringList>

/// Returns the texts of the QR codes in a picture, in any rotation.
Task<QStringList> readQRCodes(QImage picture);
