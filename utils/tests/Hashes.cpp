#include "utils/Hashes.h"
#include "utils/Files.h"
#include <gtest/gtest.h>
#include <openssl/evp.h>
#include <openssl/rsa.h>
#include <unistd.h>

using namespace MiscUtils;

TEST(Hashes, AgreeWithThePublishedOnes)
{
    EXPECT_EQ(GetMd5Hash(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(GetMd5Hash("中文"), "a7bac2239fcdcb3a067903d8077c4a07");
    EXPECT_EQ(GetSha1Hash("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(GetSha256Hash("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    const std::string question = "what do ya want for nothing?";
    EXPECT_EQ(Hex(HmacSha1("Jefe", question)), "effcdf6ae5eb2fa2d27416d5f184df9c259a7c79");
    EXPECT_EQ(Hex(HmacSha256("Jefe", question)), "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");

    const Path file = testing::TempDir() + "md5-" + std::to_string(getpid());
    const std::string bytes(70'000, 'x');
    ASSERT_TRUE(WriteFile(file, bytes));
    EXPECT_EQ(GetMD5HashFromFile(file), GetMd5Hash(bytes));
    EXPECT_EQ(GetMD5HashFromFile(file + "-missing"), std::nullopt);
    EXPECT_EQ(GetMD5HashFromFile(testing::TempDir()), std::nullopt); // a folder cannot be read
}

TEST(Hashes, Base64GoesThereAndBack)
{
    for (const auto& [text, base64] : { std::pair { "", "" }, { "f", "Zg==" }, { "fo", "Zm8=" }, { "foo", "Zm9v" } }) {
        EXPECT_EQ(EncodeBase64(text), base64);
        EXPECT_EQ(DecodeBase64(base64), text);
    }
    EXPECT_EQ(DecodeBase64("Zm\r\n8="), "fo");
    for (const char* malformed : { "Zg", "Z===", "Zg=a", "Zm9v!", "=" })
        EXPECT_THROW(DecodeBase64(malformed), std::invalid_argument) << malformed;
}

TEST(Hashes, CiphersAreTheStandardOnes)
{
    EXPECT_EQ(AesEncrypt("hello", "0123456789abcdef"), "Z0x+8454yr2c7JwSWCOmOQ==");
    EXPECT_EQ(AesEncrypt("", "0123456789abcdef"), std::nullopt);
    EXPECT_THROW(AesEncrypt("hello", "short"), std::invalid_argument);
}

static std::string KeyPart(const EVP_PKEY* key, const char* name)
{
    BIGNUM* number = nullptr;
    EVP_PKEY_get_bn_param(key, name, &number);
    std::string bytes(BN_num_bytes(number), '\0');
    BN_bn2bin(number, reinterpret_cast<uint8_t*>(bytes.data()));
    BN_free(number);
    return EncodeBase64(bytes);
}

TEST(Hashes, OnlyThePrivateKeyReadsWhatThePublicOneWrote)
{
    EXPECT_THROW(RSAEncrypt("no key yet"), std::invalid_argument);

    EVP_PKEY* key = EVP_RSA_gen(512);
    rsaPublicKey = "<RSAKeyValue><Modulus>" + KeyPart(key, "n") + "</Modulus><Exponent>" + KeyPart(key, "e")
        + "</Exponent></RSAKeyValue>";
    const std::string secret = DecodeBase64(RSAEncrypt("中文"));
    EXPECT_THROW(RSAEncrypt(std::string(54, 'x')), std::invalid_argument);

    char text[64];
    std::size_t length = sizeof text;
    EVP_PKEY_CTX* context = EVP_PKEY_CTX_new(key, nullptr);
    EVP_PKEY_decrypt_init(context);
    EVP_PKEY_decrypt(context, reinterpret_cast<uint8_t*>(text), &length,
        reinterpret_cast<const uint8_t*>(secret.data()), secret.size());
    EXPECT_EQ(std::string_view(text, length), "中文");
    EVP_PKEY_CTX_free(context);
    EVP_PKEY_free(key);
}
