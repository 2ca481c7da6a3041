#pragma once

#include "engine/render/DrawList.h"

namespace engine {

// Draws the entries of a draw list with OpenGL, each with its shader variant and its material. CameraPass uploads the texel table of the list first.

void SetBlend(Blend p_blend);
void BindEmptyVertexArray();  // for shaders that compute their vertices themselves

void DrawSolids(const DrawList& p_drawList);
void DrawSurface(const DrawList::Draw& p_draw);
void DrawShadow(const DrawList::Draw& p_draw, int p_cascade);  // into the shadow map of that cascade
void DrawBillboards(const DrawList::Draw& p_draw);

// Translucent characters are drawn last, and together.
bool IsGlassCharacter(const DrawList::Draw& p_draw);
void DrawGlassCharacters(const DrawList& p_drawList);

}  // namespace engine
