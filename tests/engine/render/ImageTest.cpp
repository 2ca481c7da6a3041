/*
 * Encodes a small picture as PNG and JPEG, reads it back, and checks that damaged or empty
 * pictures raise a DataError. Both tests use the same picture, whose four quarters differ, so that
 * a flip in either direction would show.
 */
#include "engine/render/Image.h"

#include <gtest/gtest.h>

#include "engine/data/DataError.h"

namespace engine::image_test {

// Creates a picture that is red on the left, blue on the right, and darker at the top.
Image MakePicture() {
    Image picture(64, 32);
    for (int y = 0; y < 32; ++y)
        for (int x = 0; x < 64; ++x) {
            // Row 0 is at the bottom, so the first 16 rows are the bright ones.
            const float light = y < 16 ? 1 : 0.4f;
            picture.Set(x, y, x < 32 ? Color{light, 0, 0, 1} : Color{0, 0, light, 1});
        }
    return picture;
}

TEST(ImageTest, PicturesAreReadTheRightWayUp) {
    const Image picture = MakePicture();
    // PNG keeps every pixel, so the two must be equal. JPEG does not, so its colors are compared
    // with some tolerance and away from the borders between the quarters.
    EXPECT_EQ(Image::Decode(picture.EncodePng()).pixels, picture.pixels);
    const Image photo = Image::Decode(picture.EncodeJpeg());
    ASSERT_EQ(photo.width, 64);
    ASSERT_EQ(photo.height, 32);
    EXPECT_GT(photo.At(8, 4).r, 0.9f);
    EXPECT_NEAR(photo.At(8, 28).r, 0.4f, 0.1f);
    EXPECT_GT(photo.At(56, 4).b, 0.9f);
}

TEST(ImageTest, DamagedPicturesAreErrors) {
    // Cuts the data at nothing, within the first bytes, halfway and shortly before the end. Even
    // the last must not give a picture with a part missing.
    for (const std::string& whole : {MakePicture().EncodePng(), MakePicture().EncodeJpeg()})
        for (const std::size_t length : {std::size_t{0}, std::size_t{4}, std::size_t{40}, whole.size() / 2, whole.size() - 20})
            EXPECT_THROW(Image::Decode(whole.substr(0, length)), DataError) << length << " of " << whole.size();
    EXPECT_THROW(Image().EncodeJpeg(), DataError) << "there is nothing to write";
    EXPECT_THROW(Image().EncodePng(), DataError);
}

}  // namespace engine::image_test
