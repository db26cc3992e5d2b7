import type { PartialDictionary } from '../types';

export default {
  product: {
    add: 'AGREGAR',
    choose: 'ELEGIR',
    fromPrice: 'Desde ${{price}}',
  },
  cart: {
    tableLabel: 'Mesa:',
    tablePlaceholder: 'Mesa #',
    asap: 'Ahora',
    setTime: 'Hora',
    taxLabel: 'Impuesto ({{rate}}%)',
    charge: 'Cobrar {{amount}}',
    emptyCartTitle: 'Carrito vacío',
    orderSavedSummary: 'Pedido #{{id}} • {{items}} • {{total}}',
    savedOfflineTitle: 'Guardado sin conexión',
    paymentSuccessTitle: 'Pago exitoso',
    paymentFailedTitle: 'Error en el pago',
    payLaterSavedTitle: 'Pedido para pagar después guardado',
  },
  modifiers: {
    requiredTag: '(obligatorio)',
    selectedCount_one: '{{count}} seleccionado',
    selectedCount_other: '{{count}} seleccionados',
    maxCount: 'Máx. {{max}}',
    specialInstructions: 'Instrucciones especiales',
    incompleteTitle: 'Selección de modificadores incompleta',
    optionRequired: 'Se requiere seleccionar: {{name}}.',
    selectVariationFirstTitle: 'Selecciona {{label}} primero',
  },
  fulfillmentTime: {
    title: 'Programar pedido',
    dateFormat: 'ddd, D MMM',
    setFulfillmentTime: 'CONFIRMAR HORARIO',
  },
  customers: {
    phonePlaceholder: 'Ingresa el número de teléfono',
    poweredByGoogle: 'Powered by Google',
    aptLabel: 'APT/EXT',
    aptPlaceholder: 'APT/EXT',
    orderDateFormat: 'D MMM YYYY, h:mm A',
    reorder: 'VOLVER A PEDIR',
  },
} satisfies PartialDictionary['pos'];
