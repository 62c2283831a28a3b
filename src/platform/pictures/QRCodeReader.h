#pragma once

#include "Task.h"

#include <QImage>
#include <QStringList>

/// The texts of the QR codes in a picture, however they are turned.
Task<QStringList> readQRCodes(QImage picture);
