/*
 * Supplies the Spanish texts for delivery dispatch: order and driver states, assignment, and
 * settling a driver's shift. It holds data only; the default export becomes the `dispatch` section
 * of the dictionary built in `index.ts`. Callers supply values through `{{name}}` placeholders,
 * and `satisfies` checks the keys against the `dispatch` section type at compile time.
 */
import type { PartialDictionary } from '../types';

/**
 * The `_one` and `_other` endings are plural forms in the i18next style: a count of 1 gives "1
 * turno abierto", 3 gives "3 turnos abiertos". Keep both endings when renaming such a key. In
 * `settlementModal` the amounts arrive with their currency sign, because the texts add none.
 * `midShiftDrops` already contains the minus, so it needs a positive amount: "$20.00" reads
 * "-$20.00", while a negative one would show two signs. `assignedDriverFallback` starts in lower
 * case because it stands in for a name within a sentence.
 */
export default {
  stats: {
    avgTime: 'Tiempo prom.',
    avgTimeMinutes: '{{minutes}} min',
  },
  actions: {
    printDriverRapport: 'Imprimir reporte repartidor',
    driverShiftsAndCash: 'Turnos y caja repartidor',
    openShifts_one: '{{count}} turno abierto',
    openShifts_other: '{{count}} turnos abiertos',
    noDriverShift: 'Sin turno de repartidor',
  },
  orderStatus: {
    pending: 'Pendiente',
    notAssigned: 'Sin asignar',
    assigned: 'Asignado',
    in_transit: 'En camino',
    delivered: 'Entregado',
  },
  driverStatus: {
    available: 'Disponible',
    on_delivery: 'En entrega',
    busy: 'Ocupado',
    on_break: 'En descanso',
    offline: 'Desconectado',
  },
  ordersPanel: {
    title: 'Pedidos a domicilio ({{count}})',
    selectedCount: '{{count}} seleccionados',
    orderDistanceChip: '{{code}} • {{miles}} mi',
  },
  orderCard: {
    kitchenReady: 'Listo',
    pickedUp: 'Recogido',
  },
  driversPanel: {
    selectDriverPrompt: 'Selecciona un repartidor ({{count}} seleccionados)',
  },
  driverCard: {
    returned: 'Regresó',
  },
  orderModal: {
    dispatchBadge: 'Despacho: {{status}}',
    codPayLater: 'Contra entrega / Pagar después',
    guestFallback: 'Invitado',
    driverLabel: 'Repartidor:',
    subtotalLabel: 'Subtotal:',
    totalLabel: 'Total:',
    selectToAssign: 'Seleccionar para asignar',
    reassign: 'Reasignar',
    undispatch: 'Desasignar',
  },
  settlementModal: {
    poolInternal: 'Interno',
    poolPooled: 'Compartido',
    startingFloatInput: 'Fondo inicial ($)',
    midShiftDropsInput: 'Retiros de turno ($)',
    earnedCompensation: 'Compensación ganada',
    mileagePay: 'Pago por millaje: {{amount}}',
    cashDrawerLedger: 'Registro de caja',
    codCollected: 'Efectivo cobrado: {{amount}}',
    midShiftDrops: 'Retiros de turno: -{{amount}}',
    totalCashHeld: 'Efectivo en mano: {{amount}}',
    bannerDriverOwesTitle: 'Repartidor debe al restaurante {{amount}}',
    bannerEvenTitle: 'Liquidación en cero ($0.00)',
    settleCloseBtn: 'Liquidar y cerrar turno',
  },
  confirmSettle: {
    confirmBtn: 'Liquidar turno',
  },
  confirmUnassign: {
    assignedDriverFallback: 'su repartidor asignado',
  },
  toasts: {
    driverDispatchedTitle: 'Repartidor despachado',
    partialDispatchTitle: 'Despacho parcial',
  },
} satisfies PartialDictionary['dispatch'];
