/*
 * Unpacks zip entries and zlib streams in memory, and packs the latter. Both unpacking functions
 * work through a 64 KB buffer and compare the total with p_most after each part, so a huge result
 * is refused before it is unpacked in full. Smart pointers close the library handles even when an
 * exception is thrown.
 */
#include "engine/data/Zip.h"

#include <zip.h>
#include <zlib.h>

#include <memory>
#include <new>

#include "engine/data/DataError.h"

namespace engine {

std::string Unzip(std::string_view p_archive, const std::string& p_entry, std::size_t p_most) {
    zip_error_t error;
    zip_error_init(&error);
    // The 0 leaves the bytes with the caller; the source reads them in place, so p_archive must
    // outlive the archive.
    zip_source_t* source = zip_source_buffer_create(p_archive.data(), p_archive.size(), 0, &error);
    const std::unique_ptr<zip_t, decltype(&zip_discard)> archive(zip_open_from_source(source, ZIP_RDONLY, &error), &zip_discard);
    if (!archive) {
        zip_source_free(source);  // the archive takes ownership only if it can be opened
        throw DataError("this is no zip archive");
    }
    const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> entry(zip_fopen(archive.get(), p_entry.c_str(), 0), &zip_fclose);
    if (!entry) throw DataError("the archive has no " + p_entry);

    std::string content;
    char part[1 << 16];
    while (const zip_int64_t size = zip_fread(entry.get(), part, sizeof(part))) {
        // Zero bytes mean the end and stop the loop, a negative number an error.
        if (size < 0) throw DataError(p_entry + " is damaged");
        content.append(part, static_cast<std::size_t>(size));
        if (content.size() > p_most) throw DataError(p_entry + " is too large");
    }
    return content;
}

std::string Deflate(std::string_view p_bytes) {
    // compressBound gives the largest size possible, and compress2 then replaces it with the real
    // one.
    uLongf size = compressBound(p_bytes.size());
    std::string deflated(size, 0);
    const auto* bytes = reinterpret_cast<const Bytef*>(p_bytes.data());
    if (compress2(reinterpret_cast<Bytef*>(deflated.data()), &size, bytes, p_bytes.size(), Z_BEST_SPEED) != Z_OK) throw std::bad_alloc();
    deflated.resize(size);
    return deflated;
}

std::string Inflate(std::string_view p_bytes, std::size_t p_most) {
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK) throw std::bad_alloc();
    const std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, &inflateEnd);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(p_bytes.data()));
    stream.avail_in = static_cast<uInt>(p_bytes.size());
    std::string content;
    char part[1 << 16];
    for (int result = Z_OK; result != Z_STREAM_END;) {
        stream.next_out = reinterpret_cast<Bytef*>(part);
        stream.avail_out = sizeof(part);
        result = inflate(&stream, Z_NO_FLUSH);
        // Input that ends too soon lands here too: without progress inflate returns Z_BUF_ERROR,
        // so the loop cannot run forever.
        if (result != Z_OK && result != Z_STREAM_END) throw DataError("the compressed data are damaged");
        content.append(part, sizeof(part) - stream.avail_out);
        if (content.size() > p_most) throw DataError("the compressed data are too large");
    }
    return content;
}

}  // namespace engine
