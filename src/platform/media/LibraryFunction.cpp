#include "LibraryFunction.h"

#include "MediaFailure.h"

#include <QLibrary>

QFunctionPointer functionOf(const char* library, const char* name, int version) {
    QLibrary loaded(QString::fromLatin1(library), version);
    const auto function = loaded.resolve(name);
    if (!function)
        throw MediaFailure(loaded.errorString());
    return function;
}
