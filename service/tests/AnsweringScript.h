#pragma once

#include <QFile>
#include <QTemporaryDir>
#include <gtest/gtest.h>

/// A script that answers calls instead of the program that speaks in them.
class AnsweringScript {
public:
    AnsweringScript() {
        QFile script(path);
        EXPECT_TRUE(script.open(QFile::WriteOnly));
        script.write(
            "#!/bin/bash\nread -r part\necho '{\"sdp\": \"mine\"}'\n"
            "while [ ! -e \"$0.crash\" ]; do read -t 0.01 -r end || [ $? -gt 128 ] || exit 0; done\n");
        script.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    }
    /// Ends the script in all current and future calls.
    void crash() const { EXPECT_TRUE(QFile(path + ".crash").open(QFile::WriteOnly)); }

private:
    const QTemporaryDir folder;

public:
    const QString path = folder.filePath("answer");
};
