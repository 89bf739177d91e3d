#include "pages/start/Manifest.h"
#include "utils/Hashes.h"
#include <filesystem>
#include <gmock/gmock.h>

TEST(Manifest, NeverLeadsOutOfItsFolder)
{
    const auto isRead = [](const std::string& name, const std::string& length = "3") {
        return bool(Manifest::Read(
            R"({"version":"2.7.1","files":[{"file":")" + name + R"(","md5":"","fileLength":")" + length + R"("}]})"));
    };
    EXPECT_TRUE(isRead("prefab/tips/simpletip"));
    EXPECT_TRUE(isRead("a..b"));
    for (const char* name : { "", "..", "../a", "a/../../b", "/etc/passwd", "a\\\\..\\\\b", "a/", "./a", "a\\u0000b" })
        EXPECT_FALSE(isRead(name)) << name;
    for (const char* length : { "", "-1", "3.5", "many" })
        EXPECT_FALSE(isRead("a", length)) << length;
    EXPECT_FALSE(Manifest::Read("<html>"));
    EXPECT_FALSE(Manifest::Read(R"({"version":"2.7.1"})"));
}

TEST(Manifest, FetchesOnlyWhatIsNewAndLeavesWhatIsRead)
{
    const Path folder = testing::TempDir() + "manifest-" + std::to_string(getpid()) + "/", coming = folder + "coming/",
               read = folder + "read/";
    for (const char* name : { "brought", "current", "damaged", "old/deep/a", "kept/b" })
        ASSERT_TRUE(WriteFile(read + name, name));
    for (const char* name : { "come", "cut.part", "of/another/list" })
        ASSERT_TRUE(WriteFile(coming + name, name));
    const auto file = [](const std::string& name) { return Manifest::File { name, MiscUtils::GetMd5Hash(name), 1 }; };
    const Manifest packaged { "", { file("brought"), { "damaged", "another version", 1 } } };
    const Manifest listed { "",
        { file("brought"), file("current"), file("absent"), file("kept/b"), file("damaged"), file("come") } };
    ASSERT_TRUE(WriteFile(read + "damaged", "dam"));

    const Manifest::Difference difference = listed.Compare(read, coming, packaged);
    std::vector<std::string> missing, there;
    for (const Manifest::File& one : difference.missing)
        missing.push_back(one.file);
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.is_regular_file() || is_empty(entry.path()))
            there.push_back(entry.path().lexically_relative(folder));
    EXPECT_THAT(missing, testing::ElementsAre("absent", "damaged"));
    EXPECT_THAT(difference.obsolete, testing::UnorderedElementsAre("brought", "old/deep/a"));
    EXPECT_TRUE(difference.hasCome);
    EXPECT_THAT(there,
        testing::UnorderedElementsAre(
            "read/brought", "read/current", "read/damaged", "read/old/deep/a", "read/kept/b", "coming/come"));
    std::filesystem::remove_all(folder);
}
