/*
 * Builds transforms and projections, and combines, applies and inverts them. The cell of a column
 * and a row is cells[column * 4 + row], so each group of four in the initializers below is a
 * column and not a row. Cells 3, 7, 11 and 15 make up the w that a point is divided by.
 */
#include "engine/maths/Matrix.h"

namespace engine {

Matrix Matrix::Of(const Vector3& p_position, const Quaternion& p_rotation, const Vector3& p_scale) {
    const auto& [x, y, z, w] = p_rotation;
    // Each column is a turned axis times its scale, so a point is first scaled, then rotated, then
    // moved. The rotation must have length 1, or these formulas distort the axes.
    const Vector3 right = Vector3{1 - 2 * (y * y + z * z), 2 * (x * y + w * z), 2 * (x * z - w * y)} * p_scale.x;
    const Vector3 up = Vector3{2 * (x * y - w * z), 1 - 2 * (x * x + z * z), 2 * (y * z + w * x)} * p_scale.y;
    const Vector3 forward = Vector3{2 * (x * z + w * y), 2 * (y * z - w * x), 1 - 2 * (x * x + y * y)} * p_scale.z;
    return {{right.x, right.y, right.z, 0, up.x, up.y, up.z, 0, forward.x, forward.y, forward.z, 0, p_position.x, p_position.y, p_position.z, 1}};
}

Matrix Matrix::Perspective(float p_fieldOfView, float p_aspect, float p_near, float p_far) {
    const float height = 1 / std::tan(p_fieldOfView / DEGREES / 2), depth = p_far - p_near;
    // The 1 in cell 11 copies z to w, so that the division shrinks what is far away. Near 1 and
    // far 3 give z * 2 - 3: depth 1 ends at -1 / 1 = -1, and depth 3 at 3 / 3 = 1.
    return {{height / p_aspect, 0, 0, 0, 0, height, 0, 0, 0, 0, (p_far + p_near) / depth, 1, 0, 0, -2 * p_far * p_near / depth, 0}};
}

Matrix Matrix::Orthographic(float p_halfHeight, float p_aspect, float p_near, float p_far) {
    const float depth = p_far - p_near;
    return {{1 / (p_halfHeight * p_aspect), 0, 0, 0, 0, 1 / p_halfHeight, 0, 0, 0, 0, 2 / depth, 0, 0, 0, -(p_far + p_near) / depth, 1}};
}

Matrix Matrix::operator*(const Matrix& p_other) const {
    Matrix product;
    for (std::size_t column = 0; column < 4; ++column)
        for (std::size_t row = 0; row < 4; ++row) {
            float sum = 0;
            for (std::size_t i = 0; i < 4; ++i) sum += cells[i * 4 + row] * p_other.cells[column * 4 + i];
            product.cells[column * 4 + row] = sum;
        }
    return product;
}

Vector3 Matrix::operator*(const Vector3& p_point) const {
    const float w = cells[3] * p_point.x + cells[7] * p_point.y + cells[11] * p_point.z + cells[15];
    // With a perspective matrix, w is 0 for points beside the camera; they stay undivided.
    return (Turn(p_point) + position()) / (w == 0 ? 1 : w);
}

Vector3 Matrix::Turn(const Vector3& p_direction) const {
    const auto row = [&](std::size_t p_row) {
        return cells[p_row] * p_direction.x + cells[p_row + 4] * p_direction.y + cells[p_row + 8] * p_direction.z;
    };
    return {row(0), row(1), row(2)};
}

// Gauss-Jordan elimination with partial pivoting. A singular matrix becomes the identity.
Matrix Matrix::inverse() const {
    // The right half starts as the identity and goes through the same row operations as the left
    // one. When the left one has become the identity, the right one is the inverse.
    Matrix left = *this, right;
    for (std::size_t i = 0; i < 4; ++i) {
        std::size_t best = i;
        for (std::size_t row = i + 1; row < 4; ++row)
            if (std::abs(left.cells[i * 4 + row]) > std::abs(left.cells[i * 4 + best])) best = row;
        const float pivot = left.cells[i * 4 + best];
        if (pivot == 0) return {};
        for (std::size_t column = 0; column < 4; ++column)
            for (Matrix* half : {&left, &right}) {
                std::swap(half->cells[column * 4 + i], half->cells[column * 4 + best]);
                half->cells[column * 4 + i] /= pivot;
            }
        for (std::size_t row = 0; row < 4; ++row) {
            // Kept in a variable because the loop below overwrites this cell.
            const float factor = left.cells[i * 4 + row];
            if (row == i || factor == 0) continue;
            for (std::size_t column = 0; column < 4; ++column)
                for (Matrix* half : {&left, &right}) half->cells[column * 4 + row] -= factor * half->cells[column * 4 + i];
        }
    }
    return right;
}

}  // namespace engine
