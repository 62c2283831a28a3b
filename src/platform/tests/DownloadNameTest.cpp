#include "DownloadName.h"

#include <gtest/gtest.h>

TEST(DownloadName, HasAFittingExtension) {
    const std::pair<RemoteFile, QString> cases[] = {
        {{.name = "a/b/report.pdf"}, "report.pdf"},
        {{.name = "tool.sh", .mediaType = "application/pdf"}, "tool.sh"},
        {{.name = "report", .mediaType = "Application/PDF; charset=binary"}, "report.pdf"},
        {{.name = "report", .mediaType = "application/octet-stream", .url = QUrl("https://a.b/c.DOCX?d=e.f")},
         "report.docx"},
        {{.name = "notes", .mediaType = "text/plain"}, "notes.txt"},
        {{.name = "photo", .mediaType = "image/jpeg"}, "photo.jpg"},
        {{.name = "Budget 31.12", .mediaType = "application/pdf"}, "Budget 31.12.pdf"},
        // The extension of a program is never added.
        {{.name = "tool", .mediaType = "application/x-shellscript"}, "tool"},
        {{.name = "tool", .mediaType = "application/x-java-archive"}, "tool"},
        {{.name = "tool", .mediaType = "text/html"}, "tool"},
        {{.name = "tool", .url = QUrl("https://a.b/c.desktop")}, "tool"},
        {{.name = "clip", .mediaType = "video/quicktime"}, "clip.mov"},
        {{.name = "clip.MOV", .video = true}, "clip.MOV"},
        {{.name = "clip.mpeg", .video = true}, "clip.mpeg"},
        {{.name = "clip.txt", .mediaType = "video/webm"}, "clip.txt.webm"},
        {{.name = "clip", .mediaType = "x/y", .url = QUrl("https://a.b/c.webm"), .video = true}, "clip.webm"},
        {{.name = "clip", .video = true}, "clip.mp4"},
        // This system limits the bytes of a name, while others limit its characters.
        {{.name = u"書"_qs.repeated(100), .mediaType = "application/pdf"}, u"書"_qs.repeated(83) + ".pdf"},
    };
    for (const auto& [file, name] : cases)
        EXPECT_EQ(downloadName(file, "File"), name) << file.name.toStdString();
}

TEST(DownloadName, IsNeitherAPathNorHidden) {
    const std::pair<QString, QString> cases[] = {{"..", "File"},
                                                 {".", "File"},
                                                 {"/", "File"},
                                                 {"", "File"},
                                                 {"../../etc/..", "File"},
                                                 {"../passwd", "passwd"},
                                                 {"docs/", "docs"},
                                                 {u"a\0b"_qs, "File"},
                                                 {" . ", "File"},
                                                 {".xsessionrc", "xsessionrc"},
                                                 {"a/. ..profile", "profile"},
                                                 {"a\nb", "a b"},
                                                 {u"x\u202Efdp.exe"_qs, "xfdp.exe"}};
    for (const auto& [name, safe] : cases)
        EXPECT_EQ(safeFileName(name, "File"), safe) << name.toStdString();
}

TEST(DownloadName, NumbersComeBeforeTheLastExtension) {
    const std::tuple<QString, int, QString> cases[] = {
        {"report.pdf", 1, "report.pdf"},
        {"report.pdf", 2, "report 2.pdf"},
        {"archive.tar.gz", 3, "archive.tar 3.gz"},
        {"notes", 3, "notes 3"},
        {"Image 2027-01-02 18.03.25", 2, "Image 2027-01-02 18.03.25 2"},
        {".profile", 2, ".profile 2"},
        {"ends.", 2, "ends. 2"},
        {QString(300, 'a') + ".pdf", 1, QString(251, 'a') + ".pdf"},
        {QString(300, 'a') + ".pdf", 12, QString(248, 'a') + " 12.pdf"},
        {u"é"_qs.repeated(200), 2, u"é"_qs.repeated(126) + " 2"},
        {u"😀"_qs.repeated(100) + ".txt", 1, u"😀"_qs.repeated(62) + ".txt"},
        {"a." + QString(300, 'b'), 1, "a." + QString(253, 'b')},
    };
    for (const auto& [name, number, numbered] : cases)
        EXPECT_EQ(numberedFileName(name, number), numbered) << name.toStdString();
}
