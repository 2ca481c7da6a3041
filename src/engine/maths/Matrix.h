#pragma once

#include <array>

#include "engine/maths/Quaternion.h"

namespace engine {

// A 4 × 4 transform matrix, column-major as OpenGL reads it.
struct Matrix {
    std::array<float, 16> cells{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    static Matrix Of(const Vector3& p_position, const Quaternion& p_rotation, const Vector3& p_scale = Vector3::ONE);
    static Matrix Perspective(float p_fieldOfView, float p_aspect, float p_near, float p_far);  // the vertical angle in degrees
    static Matrix Orthographic(float p_halfHeight, float p_aspect, float p_near, float p_far);

    Matrix operator*(const Matrix& p_other) const;    // applies the other one first
    Vector3 operator*(const Vector3& p_point) const;  // with the perspective division
    Vector3 Turn(const Vector3& p_direction) const;   // rotates and scales, but does not move
    Matrix inverse() const;
    Vector3 position() const { return {cells[12], cells[13], cells[14]}; }
};

}  // namespace engine
