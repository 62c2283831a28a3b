#include "LibraryFunction.h"

#include "MediaFailure.h"

#include <QLibrary>

QFunctionPointer functionOf(const char* library, const char* name) {
    QLibrary loaded(QString::fromLatin1(library), 0);
    const auto function = loaded.resolve(name);
    if (!function)
        throw MediaFailure(loaded.errorString());
    return function;
}
