#include "Installation.h"

#include <filesystem>

bool isInstalled() {
    static const bool isThere = [] {
        std::error_code error;
        // This is called before there is a QCoreApplication, which knows the path, too.
        const auto program = std::filesystem::read_symlink("/proc/self/exe", error);
        return std::filesystem::exists(
            program.parent_path().parent_path() / "share/applications/vyn-os.desktop", error);
    }();
    return isThere;
}
